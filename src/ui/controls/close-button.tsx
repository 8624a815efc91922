import close from '@material-symbols/svg-400/rounded/close.svg?raw'
import type { ComponentProps } from 'react'
import { IconButton } from './icon-button.tsx'

type Props = Omit<ComponentProps<typeof IconButton>, 'icon' | 'label'>

/** Leaves what covers the rest: a page that isn't gone back from, or a sheet. */
export const CloseButton = (props: Props) => <IconButton icon={close} label="Close" {...props} />
