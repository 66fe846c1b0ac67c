import type { ComponentType } from 'react';

/** "active" means that work is in progress. A feature can also use a type of its own, together with a `view`. */
export type FlashType = 'info' | 'success' | 'warning' | 'error' | 'love' | 'active' | (string & {});

export interface FlashOptions<Data = unknown> {
  message?: string;
  /** By default "info". */
  type?: FlashType;
  /** After this many milliseconds, the message disappears. */
  timeout?: number;
  /** The message stays until the user closes it or the code removes it. `timeout` then has no effect. */
  sticky?: boolean;
  /** Plays the sound that belongs to the message's type. */
  sound?: boolean;
  /** A heading above the message. */
  label?: string;
  /** What the message is about, such as "start of shift 12". A newer message with the same subject replaces this one. */
  subject?: string;

  /** The route that the message links to. */
  route?: string;
  params?: Record<string, string>;
  query?: Record<string, string>;
  linkLabel?: string;

  btnText?: string;
  action?: () => unknown;

  /** Called when the user closes the message, but not when it disappears by itself. */
  onClose?: () => void;
  onExpand?: () => void;

  /** Shown instead of the usual layout. It gets `data` as `flash.data`. */
  view?: ComponentType<{ flash: Flash<Data> }>;
  data?: NoInfer<Data>;
}

const DEFAULT_TIMEOUT = 5000;
// Users need more time to read about a problem than to read "Saved".
const TROUBLE_TIMEOUT = 10_000;

/** A message on screen. The code that has added it can remove it. */
export class Flash<Data = unknown> {
  readonly #remove: () => void;
  #timer?: ReturnType<typeof setTimeout>;

  constructor(
    readonly id: number,
    readonly options: FlashOptions<Data>,
    remove: () => void,
  ) {
    this.#remove = remove;
    this.release();
  }

  get message(): string {
    return this.options.message ?? '';
  }

  get type(): FlashType {
    return this.options.type ?? 'info';
  }

  get data(): Data {
    return this.options.data as Data;
  }

  /** Removes the message. */
  readonly exitMessage = (): void => {
    this.hold();
    this.#remove();
  };

  /** Call this when the user closes the message. */
  readonly close = (): void => {
    this.options.onClose?.();
    this.exitMessage();
  };

  /** Keeps the message while the pointer or the focus is on it. */
  readonly hold = (): void => clearTimeout(this.#timer);

  /** Starts the timeout again from the beginning. */
  readonly release = (): void => {
    this.hold();
    if (this.options.sticky) return;

    const isTrouble = this.type === 'error' || this.type === 'warning';
    const timeout = this.options.timeout ?? (isTrouble ? TROUBLE_TIMEOUT : DEFAULT_TIMEOUT);
    this.#timer = setTimeout(this.exitMessage, timeout);
  };
}
