import { Service } from '@core/services/service';
import { Native } from './native';
import type { HapticPattern } from './phone-shell';

function getHapticsTypeForFlashMessage(type: string): HapticPattern {
  return type === 'error' || type === 'warning' ? type : 'success';
}

/** Lets the phone vibrate when a message shows. */
export class Haptics extends Service {
  hapticForFlashMessage(type: string): void {
    this.use(Native)
      .shell?.vibrate(getHapticsTypeForFlashMessage(type))
      // Some phones cannot vibrate. The message still shows.
      .catch(() => {});
  }
}
