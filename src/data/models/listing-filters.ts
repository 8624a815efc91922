import {
  enumeration,
  flag,
  int,
  list,
  optional,
  real,
  record,
  set,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'

/** Which conversations an advisor must offer. Requests say it by `code` or by `query`. */
export const FilteredBy = enumeration('FilteredBy', {
  any: { label: 'Any', query: 'Both', code: 2 },
  call: { label: 'Call', query: 'Call', code: 0 },
  chat: { label: 'Chat', query: 'Chat', code: 1 },
})
export type FilteredBy = ValueOf<typeof FilteredBy>

/** Whether only advisors who are free now are wanted. */
export const Status = enumeration('Status', {
  available: { label: 'Available', statusCodes: [0, 3], code: 2 },
  any: { label: 'Any', statusCodes: [0, 1, 2, 3, 5], code: 0 },
})
export type Status = ValueOf<typeof Status>

/** Price ranges with their bounds, in dollars per minute. `customDefault` is the one that the configuration sets. */
export const PriceRangeType = enumeration('PriceRangeType', {
  any: { min: null, max: null },
  rangeA: { min: null, max: 3 },
  rangeB: { min: 3, max: 6 },
  rangeC: { min: 6, max: 10 },
  rangeD: { min: 10, max: 15 },
  custom: { min: null, max: null },
  customDefault: { min: null, max: null },
})
export type PriceRangeType = ValueOf<typeof PriceRangeType>

// The texts under `report` are those by which analytics know the members.

export const Skills = enumeration('Skills', {
  clairvoyant: { id: 12, label: 'Clairvoyant', report: 'clairvoyant' },
  clairaudient: { id: 10, label: 'Clairaudient', report: 'clairaudient' },
  empath: { id: 14, label: 'Empath', report: 'empath' },
  medium: { id: 17, label: 'Medium', report: 'medium' },
  remoteViewing: { id: 21, label: 'Remote Viewing', report: 'remote_viewing' },
  clairsentient: { id: 11, label: 'Clairsentient', report: 'clairsentient' },
  angelReadings: { id: 2, label: 'Angel Readings', report: 'angel_readings' },
  dreamInterpretation: { id: 13, label: 'Dream Interpretation', report: 'dream_exploration' },
  affirmations: { id: 1, label: 'Affirmations', report: 'affirmations' },
})
export type Skills = ValueOf<typeof Skills>

export const Specialties = enumeration('Specialties', {
  loveAndRelationships: { id: 11, label: 'Love & Relationships', report: 'love & relationships' },
  careerAndWork: { id: 2, label: 'Career & Work', report: 'career_&_work' },
  moneyAndProsperity: { id: 13, label: 'Money & Prosperity', report: 'money_&_prosperity' },
  destinyAndLifePath: { id: 5, label: 'Destiny & Life Path', report: 'destiny_&_life_path' },
  breakupsAndDivorce: { id: 1, label: 'Breakups and Divorce', report: 'breakups_&_divorce' },
  generalReading: { id: 18, label: 'General Reading', report: 'general_reading' },
  spiritGuides: { id: 16, label: 'Spirit Guides', report: 'spirit_guides' },
  familyAndFriends: { id: 6, label: 'Family & Friends', report: 'family_&_friends' },
  commitmentPhobia: { id: 3, label: 'Commitment-phobia', report: 'commitment_phobia' },
  petsAndAnimals: { id: 15, label: 'Pets & Animals', report: 'pets_&_animals' },
  lgbtq: { id: 12, label: 'LGBTQ', report: 'lgbtq' },
  deceasedLovedOnes: { id: 4, label: 'Deceased Loved Ones', report: 'deceased_loved_ones' },
  infidelity: { id: 8, label: 'Infidelity', report: 'infidelity' },
  lostPeopleAndPets: { id: 10, label: 'Lost People & Pets', report: 'lost_people_&_pets' },
  grief: { id: 7, label: 'Grief', report: 'grief' },
  womenIssues: { id: 17, label: "Women's Issue", report: 'womens_issues' },
  lostItems: { id: 9, label: 'Lost Items', report: 'lost_items' },
  pastLives: { id: 14, label: 'Past Lives', report: 'past_lives' },
})
export type Specialties = ValueOf<typeof Specialties>

/** Requests and the configuration's topics name a tool by its `code`, unlike skills and specialties. */
export const Tools = enumeration('Tools', {
  tarot: { id: 1, code: 1, label: 'Tarot', report: 'tarot' },
  reiki: { id: 20, code: 2, label: 'Reiki', report: 'reiki' },
  chakraCleansing: { id: 9, code: 3, label: 'Chakra Cleansing', report: 'chakra_cleansing' },
  noTools: { id: 26, code: 4, label: 'No Tools', report: 'no_tools' },
  cartomancy: { id: 8, code: 5, label: 'Cartomancy', report: 'tarot' },
  auraCleansing: { id: 7, code: 6, label: 'Aura Cleansing', report: 'aura_cleansing' },
  pendulum: { id: 19, code: 7, label: 'Pendulum', report: 'pendulum' },
  iChing: { id: 16, code: 8, label: 'I-Ching', report: 'I-ching' },
  numerology: { id: 18, code: 9, label: 'Numerology', report: 'numerology' },
  runes: { id: 22, code: 10, label: 'Runes', report: 'runes' },
  fengShui: { id: 15, code: 11, label: 'Feng Shui', report: 'feng_shui' },
  astrologyWestern: { id: 6, code: 12, label: 'Astrology - Western', report: 'astrology_western' },
  astrologyVedic: { id: 5, code: 13, label: 'Astrology - Vedic', report: 'astrology_vedic' },
  astrologyMayan: { id: 4, code: 14, label: 'Astrology - Mayan', report: 'astrology_mayan' },
  astrologyChinese: { id: 3, code: 15, label: 'Astrology - Chinese', report: 'astrology_chinese' },
})
export type Tools = ValueOf<typeof Tools>

/** The names under which an order of listings is reported. */
class ImpressionTracking extends record('ImpressionTracking', {
  name: optional(text),
  algorithm: optional(text),
}) {}

/** An order in which the marketplace can sort advisors. */
export class ListingSort extends record('ListingSort', {
  id: int,
  defaultSort: flag,
  displayName: text,
  sortType: optional(text),
  randomization: optional(text),
  localizationKey: optional(text),
  impressionTracking: optional(ImpressionTracking),
  eventKey: optional(text),
}) {}

export class PriceRange extends record('PriceRange', {
  type: PriceRangeType,
  min: optional(real),
  max: optional(real),
}) {}

/** How the customer wants the advisors sorted and filtered. Kept on the device from one visit to the next. */
export class FilterParams extends record('FilterParams', {
  sortedBy: optional(ListingSort),
  filteredBy: withDefault(FilteredBy, 'any'),
  status: withDefault(Status, 'available'),
  priceRange: withDefault(PriceRange, new PriceRange({ type: 'any' })),
  skillsSet: withDefault(set(Skills), new Set()),
  specialtiesSet: withDefault(set(Specialties), new Set()),
  toolsSet: withDefault(set(Tools), new Set()),
  dealsOnly: optional(flag),
}) {}

/** The question how many advisors fit. It travels as a query, which its repository makes of it. */
export class AdvisorCountModel extends record('AdvisorCountModel', {
  topicId: int,
  sort: optional(ListingSort),
  conversation: FilteredBy,
  status: Status,
  priceMin: optional(real),
  priceMax: optional(real),
  skills: list(Skills),
  specialties: list(Specialties),
  tools: list(Tools),
  dealsOnly: optional(flag),
  topRated: optional(flag),
}) {}

export const ListingCount = wrapped('count', int)

/** The order of the favorites. The device keeps its name, requests take its `code`. */
export const FavoriteFiltersSortType = enumeration('FavoriteFiltersSortType', {
  recentlyContactedAvailable: { label: 'Recently Contacted Available', code: 6 },
  mostRecentlyContacted: { label: 'Most Recently Contacted', code: 3 },
  dateAdded: { label: 'Date Added', code: 4 },
  nameAZ: { label: 'Name (A to Z)', code: 5 },
  myOrder: { label: 'My Order', code: 1 },
})
export type FavoriteFiltersSortType = ValueOf<typeof FavoriteFiltersSortType>

export const FavoriteFiltersListingType = enumeration('FavoriteFiltersListingType', ['favoritesPage', 'home'])
export type FavoriteFiltersListingType = ValueOf<typeof FavoriteFiltersListingType>

/** A page of the favorites. It travels as a query. */
export class FetchFavoriteListings extends record('FetchFavoriteListings', {
  pageNumber: int,
  limit: int,
  sortType: FavoriteFiltersSortType,
  isAvailable: optional(flag),
}) {}
