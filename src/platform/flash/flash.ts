import type { ComponentType } from 'react';

/** "active" tells of work in progress. A feature may name a type of its own and bring its `view`. */
export type FlashType = 'info' | 'success' | 'warning' | 'error' | 'love' | 'active' | (string & {});

export interface FlashOptions<Data = unknown> {
  message?: string;
  /** "info" when not given. */
  type?: FlashType;
  /** Milliseconds until it leaves by itself. */
  timeout?: number;
  /** Keeps the notice on screen until the user closes it or the code removes it. `timeout` then has no effect. */
  sticky?: boolean;
  /** Plays the notification sound of its type. */
  sound?: boolean;
  /** A heading above the message. */
  label?: string;

  /** A link to a screen. */
  route?: string;
  params?: Record<string, string>;
  query?: Record<string, string>;
  linkLabel?: string;

  /** A button. */
  btnText?: string;
  action?: () => unknown;

  /** Called when the user closes it, not when it times out or is removed. */
  onClose?: () => void;
  onExpand?: () => void;

  /** Shown in place of the ordinary layout, with `data` as `flash.data`. */
  view?: ComponentType<{ flash: Flash<Data> }>;
  data?: NoInfer<Data>;
}

const DEFAULT_TIMEOUT = 5000;
// Trouble takes longer to read than "Saved".
const TROUBLE_TIMEOUT = 10_000;

/** A notice on screen. Its sender can remove it. */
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

  /** Removes the notice. */
  readonly exitMessage = (): void => {
    this.hold();
    this.#remove();
  };

  /** The user dismisses the notice. */
  readonly close = (): void => {
    this.options.onClose?.();
    this.exitMessage();
  };

  /** Stops the time-out, as while the pointer or the focus is on the notice. */
  readonly hold = (): void => clearTimeout(this.#timer);

  /** Starts the time-out anew. */
  readonly release = (): void => {
    this.hold();
    if (this.options.sticky) return;

    const isTrouble = this.type === 'error' || this.type === 'warning';
    const timeout = this.options.timeout ?? (isTrouble ? TROUBLE_TIMEOUT : DEFAULT_TIMEOUT);
    this.#timer = setTimeout(this.exitMessage, timeout);
  };
}
