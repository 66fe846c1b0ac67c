import { Service } from '@core/services/service';

/** Plays audio files. This base class is silent: the real application provides the browser's player. */
export class SoundPlayer extends Service {
  /**
   * Plays a file to its end. `volume` is in percent. Fails if the browser refuses. It always does until the user has touched the
   * page.
   */
  play(_url: string, _volume = 100): Promise<void> {
    return Promise.resolve();
  }
}

export class BrowserSoundPlayer extends SoundPlayer {
  override play(url: string, volume = 100): Promise<void> {
    const audio = new Audio(url);
    audio.volume = volume / 100;

    return new Promise((resolve, reject) => {
      audio.addEventListener('ended', () => resolve());
      audio.play().catch(reject);
    });
  }
}
