import style from './typing-dots.module.css'

/** Three dots that swell one after the other while somebody types. */
export const TypingDots = ({ label }: { label: string }) => (
  <div className={style.dots} role="img" aria-label={label}>
    <span />
    <span />
    <span />
  </div>
)
