import { CloseButton } from '#ui/controls/close-button.tsx'
import { DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { type DialogOwner, openDialog } from '#ui/dialogs/index.ts'
import style from './skills-dialog.module.css'

const skills = [
  ['Clairvoyant', 'Experts who can perceive visions and symbols — and use them to provide spiritual guidance.'],
  ['Tarot', 'Tarot cards can channel your present energy to help predict the future.'],
  ['Empath', 'Experts who can provide healing by experiencing the feelings and suffering of others.'],
  ['Medium', 'Connect with the spirits of deceased loved ones to find comfort and closure.'],
  ['Angel Readings', 'Find peace and comfort by tapping into the messages of angels.'],
  ['Dream Exploration', "See how your dreams connect to what's really happening in your life."],
  ['Astrology', 'See what the stars and your birth chart are saying about your life.'],
] as const

/** Explains what advisors do. */
export const openSkills = (page: DialogOwner) =>
  openDialog(page, (leave) => (
    <>
      <header className={style.header}>
        <DialogTitle>Skills & Methods</DialogTitle>
        <CloseButton onClick={() => leave()} />
      </header>
      <dl className={style.skills}>
        {skills.map(([name, explanation]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd>{explanation}</dd>
          </div>
        ))}
      </dl>
    </>
  ))
