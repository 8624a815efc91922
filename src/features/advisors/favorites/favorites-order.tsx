import dropDown from '@material-symbols/svg-400/rounded/arrow_drop_down.svg?raw'
import check from '@material-symbols/svg-400/rounded/check.svg?raw'
import sort from '@material-symbols/svg-400/rounded/sort.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { FavoriteFiltersSortType } from '#data/models/listing-filters.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { openSheet } from '#ui/dialogs/index.ts'
import { favoritesController } from './favorites-controller.ts'
import style from './favorites-order.module.css'

/** In which order the favorites stand, and the way to another one. */
export function FavoritesOrder() {
  const page = usePage()
  const controller = useController(favoritesController)
  const chosen = useScreenState(controller, ({ sortType }) => sortType)

  const choose = async () => {
    const sortType = await openSheet<FavoriteFiltersSortType>(
      page,
      (close) => (
        <ul className={style.choices}>
          {FavoriteFiltersSortType.members.map((sortType) => (
            <li key={sortType}>
              <button type="button" aria-current={sortType === chosen} onClick={() => close(sortType)}>
                {FavoriteFiltersSortType.of(sortType).label}
                {sortType === chosen && <Icon svg={check} />}
              </button>
            </li>
          ))}
        </ul>
      ),
      { label: 'Sort by' },
    )
    if (sortType) controller.add({ type: 'load', sortType })
  }
  return (
    <button type="button" className={style.order} aria-haspopup="dialog" onClick={() => void choose()}>
      <Icon svg={sort} />
      {FavoriteFiltersSortType.of(chosen).label}
      <Icon svg={dropDown} />
    </button>
  )
}
