import style from './see-all-tile.module.css'

interface Props {
  picture?: string
  /** May have several lines. */
  label: string
  onTap(): void
}

/** Ends a row of cards. */
export const SeeAllTile = ({ picture, label, onTap }: Props) => (
  <button type="button" className={style.tile} onClick={onTap}>
    {picture && <img src={picture} alt="" height={40} />}
    {label}
  </button>
)
