import { RouterHistory } from '@core/router/history/router-history';
import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { useEffect, useEffectEvent } from 'react';

/** Knows the open dialogs, drawers and menus. Back closes the last one instead of leaving the page. */
export class OpenOverlays extends Service {
  readonly #history = this.use(RouterHistory);
  #closers: readonly (() => void)[] = [];

  /** Call this before `PageForms` starts. If Back only closes a dialog, the forms behind it must not ask. */
  start(): void {
    this.onDestroy(this.use(Router).addGate((transition) => this.#admit(transition)));
  }

  /** Returns a function that removes the overlay. */
  add(close: () => void): () => void {
    this.#history.guardFirst();
    this.#closers = [...this.#closers, close];
    return () => void (this.#closers = this.#closers.filter((other) => other !== close));
  }

  #admit(transition: Transition): void {
    const { intent, from, to } = transition;
    // After a refused move, the router returns to the page. That arrives here as a move too.
    if (intent !== 'history' || !this.#history.hasMoved) return;

    const close = this.#closers.at(-1);
    if (close) {
      transition.abort();
      close();
    } else if (this.#history.position === 0 && from?.address === to.address) {
      // The first page has two history entries. If the user goes back from one to the other, they want to leave.
      this.#history.go(-1);
    }
  }
}

export function useClosedByBack(isOpen: boolean, close: () => void): void {
  const overlays = useService(OpenOverlays);
  const closeNow = useEffectEvent(close);

  useEffect(() => (isOpen ? overlays.add(() => closeNow()) : undefined), [overlays, isOpen]);
}
