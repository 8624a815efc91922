import style from './page-progress.module.css'

/** Runs along the top of a page while it loads. */
export const PageProgress = () => <div className={style.bar} role="progressbar" aria-label="Loading" />
