import search from '@material-symbols/svg-400/rounded/search.svg?raw'
import { IconButton } from '#ui/controls/icon-button.tsx'

export const SearchActionButton = ({ onClick }: { onClick(): void }) => (
  <IconButton icon={search} label="Search" onClick={onClick} />
)
