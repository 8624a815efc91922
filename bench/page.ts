import '#ui/theme/theme.css'
import type { MeasureCode, Rows } from './bench.ts'

declare global {
  interface Window {
    measure(file: string): Promise<Rows>
  }
}

const files = import.meta.glob<{ default: MeasureCode }>('./in-page/*')

window.measure = async (file) => {
  const { default: measure } = await files[file]!()
  return measure(document.getElementById('screen')!)
}
