import {
  FilteredBy,
  type FilterParams,
  PriceRange,
  Skills,
  Specialties,
  Status,
  Tools,
} from '#data/models/listing-filters.ts'
import { dollars } from '#ui/money/dollars.ts'

/** One thing that the customer filters by, and can take away. */
export interface FilterChip {
  readonly label: string
  /** The filter as it is by now, without this. */
  removeFrom(filter: FilterParams): FilterParams
}

/** What the filter asks for beyond what every list does. */
export function buildFilterChips(filter: FilterParams): readonly FilterChip[] {
  const { filteredBy, status, priceRange, skillsSet, specialtiesSet, toolsSet } = filter
  const price = priceRange.type === 'any' ? null : priceLabel(priceRange)
  const chips: FilterChip[] = []
  const add = (label: string, change: (filter: FilterParams) => Parameters<FilterParams['with']>[0]) =>
    chips.push({ label, removeFrom: (filter) => filter.with(change(filter)) })

  if (filteredBy !== 'any') add(FilteredBy.of(filteredBy).label, () => ({ filteredBy: 'any' }))
  if (status !== 'available') add(Status.of(status).label, () => ({ status: 'available' }))
  if (price) add(price, () => ({ priceRange: new PriceRange({ type: 'any' }) }))
  for (const skill of skillsSet)
    add(Skills.of(skill).label, ({ skillsSet }) => ({ skillsSet: without(skillsSet, skill) }))
  for (const specialty of specialtiesSet)
    add(Specialties.of(specialty).label, ({ specialtiesSet }) => ({
      specialtiesSet: without(specialtiesSet, specialty),
    }))
  for (const tool of toolsSet) add(Tools.of(tool).label, ({ toolsSet }) => ({ toolsSet: without(toolsSet, tool) }))
  return chips
}

function priceLabel({ min, max }: PriceRange): string | null {
  const [from, to] = [min, max].map((price) => price !== null && dollars(price))
  if (from && to) return `${from} - ${to}`
  if (from) return `Min Of ${from}`
  return to ? `Max Of ${to}` : null
}

const without = <Member>(members: ReadonlySet<Member>, gone: Member) =>
  new Set([...members].filter((member) => member !== gone))
