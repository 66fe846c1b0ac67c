import { RouterHistory } from '@core/router/history/router-history';
import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { useEffect, useEffectEvent } from 'react';

/** The dialogs, drawers and menus on screen, the last one on top. Back closes that one, and stays on the page. */
export class OpenOverlays extends Service {
  readonly #history = this.use(RouterHistory);
  #closers: readonly (() => void)[] = [];

  /** Starts before the forms do, whose entries behind a dialog are not in danger. */
  start(): void {
    this.onDestroy(this.use(Router).addGate((transition) => this.#admit(transition)));
  }

  /** Returns how to let go of it again. */
  add(close: () => void): () => void {
    this.#history.guardFirst();
    this.#closers = [...this.#closers, close];
    return () => void (this.#closers = this.#closers.filter((other) => other !== close));
  }

  #admit(transition: Transition): void {
    const { intent, from, to } = transition;
    // The way back to the page after a refused move arrives as a move too.
    if (intent !== 'history' || !this.#history.hasMoved) return;

    const close = this.#closers.at(-1);
    if (close) {
      transition.abort();
      close();
    } else if (this.#history.position === 0 && from?.address === to.address) {
      // From one entry of the first page to the other: the user wants to leave.
      this.#history.go(-1);
    }
  }
}

export function useClosedByBack(isOpen: boolean, close: () => void): void {
  const overlays = useService(OpenOverlays);
  const closeNow = useEffectEvent(close);

  useEffect(() => (isOpen ? overlays.add(() => closeNow()) : undefined), [overlays, isOpen]);
}
