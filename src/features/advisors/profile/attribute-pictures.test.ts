import { expect, test } from 'vitest'
import grief from '#assets/pictures/specialties/grief.svg'
import lostPeople from '#assets/pictures/specialties/lost-people.svg'
import pastLives from '#assets/pictures/specialties/past-lives.svg'
import { specialtyIcon } from './attribute-pictures.ts'

test.each([
  ['Lost People & Pets', lostPeople],
  ['Grief', grief],
  ['Something new', pastLives],
])('the specialty %s has its picture', (name, picture) => {
  expect(specialtyIcon(name)).toBe(picture)
})
