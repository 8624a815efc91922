import { type PageStack, useNavigation } from '#core/navigation/index.ts'

/** Opens a page above the piece's own. */
export function usePageAbove() {
  const navigation = useNavigation() as unknown as PageStack<{
    above: { path: string; load(): Promise<{ default: unknown }> }
  }>
  return () => void navigation.pushNamedRoute('above')
}
