import { Service } from '@core/services/service';
import { UiStorage } from '@platform/storage/ui-storage';
import type { SiteEventKind, SiteEventType } from '@records/shifts/site-event';
import { SessionUser } from '@session/user/session-user';

const STORAGE_KEY = 'unsentInspections';

export type KeptValues =
  | { kind: 'inspection' }
  | { kind: 'rejection'; tons: number; quantity: number | null; note: string; shownRejectionId?: string }
  | {
      kind: 'event';
      eventType: SiteEventType;
      eventKind: SiteEventKind;
      eventAt?: string;
      eventLatitude?: number;
      eventLongitude?: number;
    };

interface Keepable {
  readonly key: string;
  readonly materialTransactionId: string;
  readonly keptValues: KeptValues | null;
}

type Entry = KeptValues & { userId: string; ticketId: string };

/** Keeps an inspector's unsent work on the device, in case the page is closed. */
export class KeptWork extends Service {
  readonly #storage = this.use(UiStorage);

  keep({ key, materialTransactionId: ticketId, keptValues }: Keepable): void {
    const { userId } = this.use(SessionUser);
    if (keptValues && userId) this.#storage.set([STORAGE_KEY, key], { ...keptValues, userId, ticketId });
  }

  forget({ key }: Pick<Keepable, 'key'>): void {
    if (key in this.#entries) this.#storage.remove([STORAGE_KEY, key]);
  }

  /** Whether a tab that was opened later has taken over this work, and will send it. */
  isTakenOver({ key, keptValues }: Keepable): boolean {
    return keptValues !== null && !(key in this.#entries);
  }

  /**
   * Returns the user's unsent work in the order in which it was kept. This tab must send it now, because the device forgets it.
   */
  takeOver(): Entry[] {
    const { userId } = this.use(SessionUser);
    const own = Object.entries(this.#entries).filter(([, entry]) => entry.userId === userId);
    for (const [key] of own) this.forget({ key });

    return own.map(([, entry]) => entry);
  }

  get #entries(): Record<string, Entry> {
    return this.#storage.get<Record<string, Entry>>(STORAGE_KEY) ?? {};
  }
}
