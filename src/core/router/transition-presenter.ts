import { Service } from '@core/services/service';
import type { Transition } from './transition';

/** Replaces the old screen with the new one. The application provides a version that animates the change. */
export class TransitionPresenter extends Service {
  present(_transition: Transition, swap: () => void): void {
    swap();
  }
}
