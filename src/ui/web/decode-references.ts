const read = (reference: string) => new DOMParser().parseFromString(`<body>${reference}`, 'text/html').body.textContent!
const known = new Map<string, string>()

/** Character references such as "&amp;" and "&#39;" as the text that they stand for. The result is text, not markup. */
export const decodeReferences = (text: string) =>
  text.replace(/&(?:#\d+|#x[\da-f]+|[a-z][a-z\d]*);/gi, (reference) => {
    if (!known.has(reference)) known.set(reference, read(reference))
    return known.get(reference)!
  })
