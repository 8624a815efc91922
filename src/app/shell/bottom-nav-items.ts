import explore from '@material-symbols/svg-400/rounded/explore.svg?raw'
import exploreChosen from '@material-symbols/svg-400/rounded/explore-fill.svg?raw'
import favorite from '@material-symbols/svg-400/rounded/favorite.svg?raw'
import favoriteChosen from '@material-symbols/svg-400/rounded/favorite-fill.svg?raw'
import home from '@material-symbols/svg-400/rounded/home.svg?raw'
import homeChosen from '@material-symbols/svg-400/rounded/home-fill.svg?raw'
import person from '@material-symbols/svg-400/rounded/person.svg?raw'
import personChosen from '@material-symbols/svg-400/rounded/person-fill.svg?raw'
import planet from '@material-symbols/svg-400/rounded/planet.svg?raw'
import planetChosen from '@material-symbols/svg-400/rounded/planet-fill.svg?raw'

export const bottomNavItems = [
  { route: 'home', label: 'Home', icon: home, selectedIcon: homeChosen },
  { route: 'favorite', label: 'Favorites', icon: favorite, selectedIcon: favoriteChosen },
  { route: 'topics', label: 'Explore', icon: explore, selectedIcon: exploreChosen },
  { route: 'horoscopes', label: 'Horoscopes', icon: planet, selectedIcon: planetChosen },
  { route: 'account', label: 'Account', icon: person, selectedIcon: personChosen },
] as const

/** The tab that a location belongs to: that of its first step, or home. */
export const selectedBottomNavIndex = (location: string) =>
  Math.max(
    bottomNavItems.findIndex(({ route }) => route === firstStep(location)),
    0,
  )

export const firstStep = (location: string) => location.split(/[/?#]/)[1] ?? ''
