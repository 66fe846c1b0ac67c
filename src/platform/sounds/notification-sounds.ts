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

/** Plays short sounds, so that users notice something without looking at the screen. */
export class NotificationSounds extends Service {
  playNotificationSound(type: string): void {
    const sound = lookUp(SOUNDS, type);

    if (!sound) {
      console.error('Unknown notification type', type);
      return;
    }

    // If the sound is blocked or missing, the message still shows.
    this.use(SoundPlayer)
      .play(assetUrl(this.use(Configuration), `sounds/${sound}.mp3`))
      .catch(() => {});
  }
}
