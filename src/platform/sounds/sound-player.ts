import { Service } from '@core/services/service';

/** Plays audio files. This base class is silent: the real application provides the browser's player. */
export class SoundPlayer extends Service {
  /** Fails if the browser refuses. It always does until the user has touched the page. */
  play(_url: string): Promise<void> {
    return Promise.resolve();
  }
}

export class BrowserSoundPlayer extends SoundPlayer {
  override play(url: string): Promise<void> {
    return new Audio(url).play();
  }
}
