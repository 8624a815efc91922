/** "mARY jane" becomes "Mary Jane". */
export const capitalizeWords = (text: string) =>
  text
    .split(/\s+/)
    .map((word) => word.slice(0, 1).toUpperCase() + word.slice(1).toLowerCase())
    .join(' ')
