/** Shows the identity provider's page outside the app, which sees nothing of what is typed there. */
export interface ProviderPage {
  /**
   * Opens at once, because browsers allow it within a tap only, and shows the address as soon as that is known. Answers
   * with the address by which the provider leads back to the app, or with null when the customer has closed the page.
   */
  visit(address: Promise<string>, redirectUrl: string): Promise<string | null>
}

/** A window of its own. The page that the provider leads back to hands over its address, see `public/signed-in.html`. */
export const browserProviderPage: ProviderPage = {
  async visit(address) {
    const page = window.open('', '_blank', 'popup,width=480,height=720')
    if (!page) throw new Error('The browser has kept the window from opening.')
    try {
      page.location.href = await address
      return await answerFrom(page)
    } finally {
      page.close()
    }
  },
}

function answerFrom(page: Window) {
  return new Promise<string | null>((resolve) => {
    const end = (answer: string | null) => {
      clearInterval(watch)
      removeEventListener('message', hear)
      resolve(answer)
    }
    const hear = ({ source, origin, data }: MessageEvent) => {
      if (source === page && origin === location.origin && typeof data === 'string') end(data)
    }
    addEventListener('message', hear)
    // Nothing tells that a window was closed. Its last message may still be on the way when it is found closed.
    let wasClosed = false
    const watch = setInterval(() => {
      if (wasClosed) end(null)
      wasClosed = page.closed
    }, 300)
  })
}
