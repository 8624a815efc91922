/** Reports never disturb the app: one that fails only leaves a line in the console. */
export async function quietly(name: string, work: () => unknown): Promise<void> {
  try {
    await work()
  } catch (error) {
    console.error(`\`${name}\` threw an error: ${error}.`)
  }
}
