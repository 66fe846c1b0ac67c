import { Service } from '@core/services/service';
import type { Transition } from './transition';

/** Swaps the old screen for the new one. The application provides one that animates. */
export class TransitionPresenter extends Service {
  present(_transition: Transition, swap: () => void): void {
    swap();
  }
}
