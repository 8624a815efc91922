import style from './advisor-card-placeholder.module.css'

/** Holds a card's place while the advisors load. Put it into a `ShimmerLoading`. */
export const AdvisorCardPlaceholder = () => <div className={style.card} />
