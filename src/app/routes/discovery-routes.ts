import { optional, type RouteTable } from '#core/navigation/index.ts'
import type { Filters } from '#data/models/app-config.ts'
import type { AdvisorListExtra } from '#features/advisors/list/advisor-list-args.ts'
import type { HoroscopesDetailArgs } from '#features/horoscopes/detail/horoscopes-detail-args.ts'

/** The tabs of the main shell, but for the account's, and the ways to find an advisor. */
export const discoveryRoutes = {
  home: { path: '/home', hasBar: true, load: () => import('#features/home/front/home-screen.tsx') },

  favorite: {
    path: '/favorite',
    hasBar: true,
    still: true,
    load: () => import('#features/advisors/favorites/favorite-advisors-screen.tsx'),
  },
  favoriteSearch: {
    path: '/favorite/favoriteSearch',
    hasBar: true,
    still: true,
    load: () => import('#features/advisors/search/search-screen.tsx'),
  },

  horoscopes: {
    path: '/horoscopes',
    hasBar: true,
    load: () => import('#features/horoscopes/home/horoscopes-screen.tsx'),
  },
  horoscopesDetail: {
    path: '/horoscopesDetail',
    extra: optional<HoroscopesDetailArgs>(),
    load: () => import('#features/horoscopes/detail/horoscopes-detail-screen.tsx'),
  },

  topics: {
    path: '/topics',
    hasBar: true,
    still: true,
    load: () => import('#features/advisors/explore/explore-screen.tsx'),
  },
  advisorsListBottomNav: {
    path: '/topics/advisorsListBottomNav',
    // What the customer has searched for is its heading.
    isPrivate: true,
    hasBar: true,
    still: true,
    extra: optional<AdvisorListExtra>(),
    homeAfterLink: true,
    load: () => import('./advisors-screen.tsx'),
  },
  filterAndSort: {
    path: '/topics/advisorsListBottomNav/filterAndSort',
    extra: optional<{ filterAndSortTopicIdKey: number; filterAndSortFilterKey?: Filters }>(),
    load: () => import('#features/advisors/filters/filter-and-sort-screen.tsx'),
  },
  categorySearch: {
    path: '/topics/advisorsListBottomNav/categorySearch/:searchTopicIdKey',
    hasBar: true,
    still: true,
    homeAfterLink: true,
    load: () => import('#features/advisors/search/search-screen.tsx'),
  },
  moreTopics: {
    path: '/topics/moreTopics',
    hasBar: true,
    still: true,
    load: () => import('#features/advisors/explore/more-topics-screen.tsx'),
  },
  topicsSearch: {
    path: '/topics/topicsSearch',
    hasBar: true,
    still: true,
    load: () => import('#features/advisors/search/search-screen.tsx'),
  },

  onboarding: {
    path: '/onboarding',
    still: true,
    load: () => import('#features/account/welcome/welcome-screen.tsx'),
  },
  bestMatch: {
    path: '/bestMatch',
    still: true,
    load: () => import('#features/home/best-match/best-match-screen.tsx'),
  },
} as const satisfies RouteTable
