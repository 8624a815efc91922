import style from './flag.module.css'

const files = import.meta.glob<string>('/node_modules/country-flag-icons/3x2/[A-Z][A-Z].svg', {
  eager: true,
  import: 'default',
  // A file for each flag: inlined, all 250 would be loaded to show one.
  query: '?url&no-inline',
})

export const Flag = ({ country, width = 30 }: { country: string; width?: number }) => (
  <img
    className={style.flag}
    src={files[`/node_modules/country-flag-icons/3x2/${country}.svg`]}
    width={width}
    height={width / 1.5}
    alt=""
    loading="lazy"
  />
)
