/** Stands in for a plug-in in a browser: each call is posted to the address, which may answer it. */
export const localPlugin = <Plugin extends object>(address: string) =>
  new Proxy({} as Plugin, {
    get: (_, call) => async (passed?: object) => {
      const reply = await fetch(address, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ call, ...passed }),
        // The page may be on its way out.
        keepalive: true,
      })
      if (!reply.ok) throw new Error(`${address} answers with ${reply.status}.`)
      return reply.json()
    },
  })
