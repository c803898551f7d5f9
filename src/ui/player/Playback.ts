import { shallowReactive } from 'vue'

/** What a video is doing, as its controls show it. Times are in seconds. */
export interface VideoState {
  /** The picture's size is known. */
  readonly isReady: boolean
  /** The element draws a picture. Until then it is black. */
  readonly hasFrame: boolean
  /** The file is sound alone. */
  readonly hasNoPicture: boolean
  readonly hasFailed: boolean
  readonly isPlaying: boolean
  /** It wants to play, but the next part isn't there yet. */
  readonly isWaiting: boolean
  readonly position: number
  readonly duration: number
  /** How far it has been loaded. */
  readonly loaded: number
  readonly isSilent: boolean
}

const CHANGES = [
  'loadedmetadata',
  'loadeddata',
  'resize',
  'canplay',
  'progress',
  'play',
  'playing',
  'pause',
  'waiting',
  'seeking',
  'seeked',
  'timeupdate',
  'durationchange',
  'volumechange',
  'emptied',
  'error',
]

/** The volume when none was ever chosen. */
const DEFAULT_VOLUME = 0.5

/** Lets controls follow and steer a video element. */
export class Playback {
  readonly state: VideoState
  private loudness = 0
  private wasPausedByHand = false

  constructor(private readonly video: HTMLVideoElement) {
    this.state = shallowReactive(readVideo(video))
    for (const change of CHANGES) video.addEventListener(change, () => this.read())
  }

  /** The user paused it, or it is over. */
  get isAtRest(): boolean {
    return this.wasPausedByHand || this.video.ended
  }

  /** Browsers may refuse: then it stays paused, and the controls offer to start it. */
  async play(): Promise<void> {
    this.wasPausedByHand = false
    if (this.video.error) this.video.load()
    await this.video.play().catch(() => {
      // An iPhone draws no frame before the first seek.
      this.video.currentTime ||= 0.001
    })
  }

  pause(): void {
    this.video.pause()
  }

  /** To be called in a tap: from then on an iPhone lets the element start with sound by itself. */
  unlock(): void {
    if (!this.video.paused) return
    this.video.play().catch(() => {})
    this.video.pause()
  }

  toggle(): void {
    this.wasPausedByHand = !this.video.paused
    if (this.video.paused) void this.play()
    else this.pause()
  }

  /** Back to the beginning, as if it had never been played. */
  rewind(): void {
    this.wasPausedByHand = false
    this.moveTo(0)
    // The address may have changed. A busy phone tells that late, and people would see black meanwhile, in place of the cover.
    this.read()
  }

  /** Ends the loading and frees the decoder, of which a phone has few. */
  release(): void {
    this.video.removeAttribute('src')
    this.video.load()
  }

  moveTo(position: number): void {
    // Only if it isn't there yet: a seek loads the frame anew, even at the same position.
    if (this.video.currentTime !== position) this.video.currentTime = position
  }

  /** Sets both the volume and `muted`: on some phones only `muted` works, because their own buttons set the volume. */
  toggleSound(): void {
    const { video } = this
    if (isSilent(video)) {
      video.volume = this.loudness || DEFAULT_VOLUME
      video.muted = false
    } else {
      this.loudness = video.volume
      video.volume = 0
      video.muted = true
    }
  }

  private read(): void {
    Object.assign(this.state, readVideo(this.video, this.state))
  }
}

const isSilent = (video: HTMLVideoElement) => video.muted || video.volume === 0

function readVideo(video: HTMLVideoElement, before?: VideoState): VideoState {
  const { buffered, duration } = video
  return {
    isReady: video.videoWidth > 0,
    // While the video jumps to another place, its last frame stays on the screen.
    hasFrame: video.videoWidth > 0 && (video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA || !!before?.hasFrame),
    hasNoPicture: video.readyState >= HTMLMediaElement.HAVE_METADATA && video.videoWidth === 0,
    hasFailed: video.error !== null,
    isPlaying: !video.paused,
    isWaiting: !video.paused && video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA,
    position: video.currentTime,
    duration: Number.isFinite(duration) ? duration : 0,
    loaded: buffered.length > 0 ? buffered.end(buffered.length - 1) : 0,
    isSilent: isSilent(video),
  }
}
