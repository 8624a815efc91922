import { State, States } from '#ui/gallery/states.tsx'
import { VideoPlayer } from './video-player.tsx'

const nothing = () => {}

export default function VideoStates() {
  return (
    <States>
      <State name="Playing" isFull>
        <div style={{ display: 'grid', height: 320 }}>
          <VideoPlayer url="/sandbox/videos/luz.mp4" onClose={nothing} />
        </div>
      </State>
      <State name="Unavailable" isFull>
        <div style={{ display: 'grid', height: 320 }}>
          <VideoPlayer url="/sandbox/videos/nobody.mp4" onClose={nothing} />
        </div>
      </State>
    </States>
  )
}
