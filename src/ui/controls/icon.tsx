import style from './icon.module.css'

interface Props {
  /** An SVG file's text: `import call from '@material-symbols/svg-400/rounded/call.svg?raw'`. */
  svg: string
  size?: number
}

/** An icon in the colour of the text around it. It says nothing to screen readers: what holds it has a name. */
export function Icon({ svg, size = 24 }: Props) {
  // Only files of the app's own packages come here.
  const content = { dangerouslySetInnerHTML: { __html: svg } }
  return <span className={style.icon} style={{ fontSize: size }} aria-hidden {...content} />
}
