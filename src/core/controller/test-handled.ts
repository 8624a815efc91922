import type { ScreenController } from './index.ts'

/** Sends the event and waits until what it sets off has begun and ended, as the state tells. */
export const handled = <Event extends { type: string }, State>(
  controller: ScreenController<Event, State>,
  event: Event,
  isBusy: (state: State) => boolean,
) =>
  new Promise<void>((resolve) => {
    let hasBegun = false
    const stop = controller.listen((state) => {
      if (hasBegun && !isBusy(state)) resolve(stop())
      hasBegun = isBusy(state)
    })
    controller.add(event)
  })
