import style from './pictures.module.css'
import { State, States } from './states.tsx'

const files = import.meta.glob<string>('/src/assets/**/*.svg', { eager: true, import: 'default' })
const folderOf = (path: string) => path.slice('/src/'.length, path.lastIndexOf('/'))
const folders = [...new Set(Object.keys(files).map(folderOf))]

/** A screen takes the address of one: `import noResults from '#assets/pictures/no-results.svg'`. A tap copies the path. */
export default function Pictures() {
  return (
    <States>
      {folders.map((folder) => (
        <State key={folder} name={`#${folder}`}>
          <ul className={style.pictures}>
            {Object.entries(files)
              .filter(([path]) => folderOf(path) === folder)
              .map(([path, address]) => (
                <li key={path}>
                  <button type="button" onClick={() => navigator.clipboard.writeText(path.replace('/src/', '#'))}>
                    <img src={address} alt="" loading="lazy" />
                    {path.slice(path.lastIndexOf('/') + 1)}
                  </button>
                </li>
              ))}
          </ul>
        </State>
      ))}
    </States>
  )
}
