import { useNavigation } from '#core/navigation/index.ts'
import { ZodiacSymbol } from '#data/models/horoscopes.ts'
import { Icon } from '#ui/controls/icon.tsx'
import style from './all-signs-strip.module.css'

const icons = import.meta.glob<string>('/node_modules/@tabler/icons/icons/outline/zodiac-*.svg', {
  eager: true,
  import: 'default',
  query: '?raw',
})

/** Leads to the horoscopes of any sign. */
export function AllSignsStrip({ onSelect }: { onSelect(sign: ZodiacSymbol): void }) {
  const navigation = useNavigation()
  const open = (sign: ZodiacSymbol) => {
    onSelect(sign)
    void navigation.pushNamedRoute('horoscopesDetail', { extra: { zodiacSignKey: sign } })
  }
  return (
    <section className={style.strip}>
      <h2 className={style.title}>Horoscopes For All Signs:</h2>
      <ul className={style.signs}>
        {ZodiacSymbol.members.map((sign) => (
          <li key={sign}>
            <button type="button" className={style.sign} onClick={() => open(sign)}>
              <Icon svg={icons[`/node_modules/@tabler/icons/icons/outline/zodiac-${sign}.svg`]!} />
              <span className={style.name}>{ZodiacSymbol.of(sign).label}</span>
              <span className={style.dates}>{ZodiacSymbol.of(sign).dates}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
