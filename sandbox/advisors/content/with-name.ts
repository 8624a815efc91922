/** Fills in what a text leaves open about the advisor it speaks of: see `Prose`. */
export function withName(text: string, { name, man }: { name: string; man: boolean }): string {
  const words = { name, she: man ? 'he' : 'she', her: man ? 'him' : 'her' }
  return text.replace(/\{(\w)(\w*)\}/g, (_, first: string, rest: string) => {
    const word = words[`${first.toLowerCase()}${rest}` as keyof typeof words]
    return first === first.toLowerCase() ? word : word.charAt(0).toUpperCase() + word.slice(1)
  })
}
