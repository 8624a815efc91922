import recurring from '@material-symbols/svg-400/rounded/autorenew.svg?raw'
import { useLayoutEffect, useRef } from 'react'
import redeemedPicture from '#assets/pictures/offers/redeemed.svg'
import trophy from '#assets/pictures/trophy.svg'
import { useScreenState } from '#core/controller/index.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { loadActivityLinks } from '#features/messages/index.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { Picture } from '#ui/layout/picture.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { RichText } from '#ui/web/rich-text.tsx'
import { PendingNote } from './pending-note.tsx'
import type { RewardsController, RewardsTileKind } from './rewards-controller.ts'
import type { VixoRewardsTileModel } from './rewards-tiles.ts'
import style from './rewards-tiles-view.module.css'

interface Props {
  controller: RewardsController
  kind: RewardsTileKind
  /** The customer has seen that a reward was redeemed. */
  onRedeemed(): void
}

/** The ways to earn points, or the rewards: all of them, or the one that is open. */
export function RewardsTiles({ controller, kind, onRedeemed }: Props) {
  const tiles = useScreenState(controller, ({ found }) => found?.tiles[kind] ?? [])
  const open = useScreenState(controller, ({ openTiles }) => openTiles[kind])
  const box = useRef<HTMLDivElement>(null)
  const shown = useRef(open)
  useLayoutEffect(() => {
    // All tiles take more room than one: after a tap on a lower one the page would stand below what it has opened.
    if (open && !shown.current) box.current?.scrollIntoView({ block: 'nearest' })
    shown.current = open
  }, [open])
  return (
    <div ref={box} className={style.tiles}>
      {open ? (
        <TileDetail controller={controller} kind={kind} tile={open} onRedeemed={onRedeemed} />
      ) : (
        <ul className={style.grid}>
          {tiles.map((tile) => (
            <li key={tile.id}>
              <TileCard tile={tile} onOpen={() => controller.add({ type: 'rewardsTileSelected', kind, tile })} />
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

const TileCard = ({ tile, onOpen }: { tile: VixoRewardsTileModel; onOpen(): void }) => (
  <article className={style.card} data-pale={!tile.isEnabled}>
    {tile.isRecurring && (
      <span className={style.recurring} role="img" aria-label="Again and again">
        <Icon svg={recurring} size={20} />
      </span>
    )}
    <Picture src={tile.iconUrl} instead={<img src={trophy} alt="" width={72} height={72} />} width={72} height={72} />
    <h3 className={style.name}>{tile.title}</h3>
    <Button kind="outlined" aria-label={`${tile.title}: ${tile.ctaText}`} disabled={!tile.isEnabled} onClick={onOpen}>
      {tile.ctaText}
    </Button>
  </article>
)

/** It may have been another one than that which is open now. */
const lastRewardTexts = {
  running: null,
  unknown: 'We don’t know yet whether your last reward was redeemed. Please check again.',
  done: 'Your last reward was redeemed.',
}

function TileDetail({ controller, kind, tile, onRedeemed }: Props & { tile: VixoRewardsTileModel }) {
  const navigation = useNavigation()
  const page = usePage()
  const whenOnline = useWhenOnline()
  const links = useAfterFirstPaint(loadActivityLinks)
  const redemption = useScreenState(controller, ({ redemption }) => redemption)
  const isRedeemed = kind === 'myRewards' && redemption?.step === 'done' && redemption.id === tile.id
  const lastReward = redemption && lastRewardTexts[redemption.step]

  async function follow(link: string) {
    const { openActivityLink } = links ?? (await loadActivityLinks())
    await openActivityLink(link, page, navigation)
  }
  const close = () => {
    controller.add({ type: 'rewardsTileClosed', kind })
    if (isRedeemed) onRedeemed()
  }
  return (
    <div className={style.detail}>
      <section className={style.box}>
        <h3 className={style.title}>{tile.title}</h3>
        <div className={style.told} role="status">
          {isRedeemed && <img src={redeemedPicture} alt="Redeemed" width={36} height={36} />}
          <RichText
            className={style.description}
            html={isRedeemed ? tile.htmlRedeemedDescription : tile.htmlDescription}
            onLink={(link) => whenOnline(() => follow(link))}
          />
        </div>
        {tile.pointsToBeRedeemed > 0 && !isRedeemed && lastReward && <p role="alert">{lastReward}</p>}
        <div className={style.buttons}>
          <Button kind="outlined" onClick={close}>
            Back
          </Button>
          {tile.pointsToBeRedeemed > 0 &&
            !isRedeemed &&
            (redemption?.step === 'unknown' ? (
              <Button onClick={() => controller.add({ type: 'checkAgain' })}>Check Again</Button>
            ) : (
              <Button
                isBusy={redemption?.step === 'running'}
                onClick={() => whenOnline(() => controller.add({ type: 'rewardsRedeemRequested' }))}
              >
                Redeem
              </Button>
            ))}
        </div>
      </section>
      <PendingNote />
    </div>
  )
}
