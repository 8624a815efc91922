import laurel from '#assets/pictures/laurel.svg'
import seal from '#assets/pictures/seal.svg'
import shield from '#assets/pictures/shield.svg'
import style from './trust-badges.module.css'

const badges = [
  ['Private, Safe & Secure', shield],
  ['Trusted Since 1999', laurel],
  ['Satisfaction Guaranteed', seal],
] as const

/** What stands below a form that takes a card. */
export const TrustBadges = () => (
  <ul className={style.badges}>
    {badges.map(([text, picture]) => (
      <li key={text}>
        <img src={picture} alt="" width={40} height={40} />
        {text}
      </li>
    ))}
  </ul>
)
