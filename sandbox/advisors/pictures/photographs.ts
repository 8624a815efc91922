/*
 * Fixes the folder and file name of an advisor's photograph, for writing and serving alike.
 */
import { join } from 'node:path'

export const photographs = join(import.meta.dirname, 'photographs')

export const photographOf = (name: string) => join(photographs, `${name.toLowerCase().replaceAll(' ', '-')}.webp`)
