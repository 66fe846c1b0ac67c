import { Service } from '@core/services/service';
import { Native } from './native';
import type { HapticPattern } from './phone-shell';

function getHapticsTypeForFlashMessage(type: string): HapticPattern {
  return type === 'error' || type === 'warning' ? type : 'success';
}

/** Lets a notice be felt on a phone. */
export class Haptics extends Service {
  hapticForFlashMessage(type: string): void {
    this.use(Native)
      .shell?.vibrate(getHapticsTypeForFlashMessage(type))
      // A phone that cannot vibrate still shows the notice.
      .catch(() => {});
  }
}
