import { Service } from '@core/services/service';
import { lookUp } from '@lib/values/objects';
import { assetUrl } from '../configuration/asset-url';
import { Configuration } from '../configuration/configuration';
import { SoundPlayer } from './sound-player';

const SOUNDS = {
  success: 'success',
  error: 'error',
  warning: 'error',
  comment: 'new-message',
  'driver-day-comment': 'new-message',
};

/** Short sounds for what the user should notice without looking. */
export class NotificationSounds extends Service {
  playNotificationSound(type: string): void {
    const sound = lookUp(SOUNDS, type);

    if (!sound) {
      console.error('Unknown notification type', type);
      return;
    }

    // A blocked or missing sound is no trouble: the notice itself still shows.
    this.use(SoundPlayer)
      .play(assetUrl(this.use(Configuration), `sounds/${sound}.mp3`))
      .catch(() => {});
  }
}
