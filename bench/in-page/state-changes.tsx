import { createRoot } from 'react-dom/client'
import { ScreenController, useScreenState } from '#core/controller/index.ts'
import type { MeasureCode } from '../bench.ts'

class Counter extends ScreenController<{ type: 'increased' }, number> {
  constructor() {
    super(0)
    this.handle({ increased: (_, emit) => emit(this.state + 1) })
  }
}

const Screen = ({ counter }: { counter: Counter }) => useScreenState(counter)

const measureStateChanges: MeasureCode = async (screen) => {
  const counter = new Counter()
  createRoot(screen).render(<Screen counter={counter} />)
  // React listens once it has painted.
  await new Promise((resolve) => setTimeout(resolve, 500))

  const start = performance.now()
  for (let count = 1; count <= 1000; count++) {
    counter.add({ type: 'increased' })
    while (screen.textContent !== String(count)) await Promise.resolve()
  }
  return { '1,000 state changes, each drawn': `${(performance.now() - start).toFixed()} ms` }
}

export default measureStateChanges
