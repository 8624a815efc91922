import style from './pictures.module.css'
import { State, States } from './states.tsx'

const files = import.meta.glob<string>('/src/assets/**/*.svg', { eager: true, import: 'default' })
const folders = Object.groupBy(Object.entries(files), ([path]) => path.slice('/src/'.length, path.lastIndexOf('/')))

/** A screen shows one of them by its address: `import noResults from '#assets/pictures/no-results.svg'`. */
export default function Pictures() {
  return (
    <States>
      {Object.entries(folders).map(([folder, pictures]) => (
        <State key={folder} name={`#${folder}`}>
          <ul className={style.pictures}>
            {pictures!.map(([path, address]) => (
              <li key={path}>
                <img src={address} alt="" loading="lazy" />
                {path.slice(path.lastIndexOf('/') + 1)}
              </li>
            ))}
          </ul>
        </State>
      ))}
    </States>
  )
}
