import { Service } from '@core/services/service';

/** Plays audio files. Silent, unless the browser's player is provided. */
export class SoundPlayer extends Service {
  /** Rejects when the browser refuses, as it does until the user has touched the page. */
  play(_url: string): Promise<void> {
    return Promise.resolve();
  }
}

export class BrowserSoundPlayer extends SoundPlayer {
  override play(url: string): Promise<void> {
    return new Audio(url).play();
  }
}
