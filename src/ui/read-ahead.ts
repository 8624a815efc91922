const read: HTMLImageElement[] = []

/**
 * Reads a drawing when the code of its screen comes, which is mostly ahead of the page: that takes a browser as long as it
 * takes to draw an advisor's card.
 */
export const readAhead = (drawing: string) => void read.push(Object.assign(new Image(), { src: drawing }))
