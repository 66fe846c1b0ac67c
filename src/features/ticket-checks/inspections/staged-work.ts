import { type ErrorObject, noResponse, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Tries } from '@data/persistence/tries';
import { Store } from '@data/store/store';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { humanize } from '@lib/text/casing';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';
import {
  isProofOfDelivery,
  SITE_EVENT_META,
  type SiteEventKind,
  type SiteEventType,
} from '@records/shifts/site-event';
import { inspectionOf } from '@records/tickets/inspection-of';
import type { KeptValues } from './kept-work';

export type Inspection = RecordOf<'material-transaction-inspection'>;

/** The fields of a load that an inspection needs. A ticket has them, and so has a row of a plan's summary. */
export interface InspectedLoad {
  id: string;
  tons: number;
}

/** Work that an inspector has recorded. It waits in the `InspectionsManager` until the server has it. */
export abstract class StagedWork {
  /** Whether the next save sends this work. It does not after a refusal. */
  @tracked accessor shouldSave = false;
  /** The server's reasons for refusing this work. It is sent again only when the user asks for that. */
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  constructor(
    protected readonly store: Store,
    readonly materialTransactionId: string,
  ) {}

  readonly key = randomId();
  readonly tries = new Tries();

  abstract readonly label: string;

  /** The values from which this work is restored after the page was closed. Photos and deletions are not kept. */
  get keptValues(): KeptValues | null {
    return null;
  }

  abstract send(): Flow;
}

export class StagedInspection extends StagedWork {
  readonly label = 'Inspection';
  /** Whether the last save created the inspection. */
  isJustCreated = false;

  override get keptValues(): KeptValues {
    return { kind: 'inspection' };
  }

  get materialTransactionInspection(): Inspection | undefined {
    return inspectionOf(this.store, this.materialTransactionId);
  }

  *send(): Flow {
    yield* this.save();
  }

  /** A load has one inspection. If a colleague has made it meanwhile, this user's verdict joins it. */
  *save(): Flow<Inspection> {
    const { materialTransactionId } = this;
    // A user who may not read inspections can still save one.
    if (!this.materialTransactionInspection)
      yield* orIfRefused(loadInspections(this.store, [materialTransactionId]), undefined);
    const existing = this.materialTransactionInspection;
    this.isJustCreated = !existing;
    return yield* saveValues(
      existing ?? this.store.create('material-transaction-inspection', { materialTransactionId }),
      undefined,
      { include: 'material-transaction-inspection-rejections' },
    );
  }
}

/** Loads the inspections of some tickets, with their rejections. */
export function loadInspections(store: Store, ticketIds: readonly string[]): Run<readonly Inspection[]> {
  return store.use(QueryAll).perform('material-transaction-inspection', {
    filter: { 'material-transaction': ticketIds.join(',') },
    include: 'material-transaction,material-transaction-inspection-rejections',
  });
}

/** Photos of an inspection. They wait until the server has the inspection, also if it is first refused. */
export class StagedPhotos extends StagedWork {
  readonly label = 'Photos of the inspection';

  constructor(
    store: Store,
    materialTransactionId: string,
    private readonly uploads: Uploads,
  ) {
    super(store, materialTransactionId);
  }

  *send(): Flow {
    const inspection = inspectionOf(this.store, this.materialTransactionId);
    if (!inspection) throw noResponse('The inspection has not been saved yet.');

    if (!(yield* this.uploads.attachTo(inspection)))
      throw new ServerError(this.uploads.list.flatMap(({ errors }) => errors));
  }
}

export class StagedDeletion extends StagedWork {
  readonly label = 'Removal of the inspection';

  constructor(private readonly inspection: Inspection) {
    super(inspection.use(Store), inspection.materialTransactionId ?? '');
  }

  *send(): Flow {
    yield* destroyInspection(this.inspection);
  }
}

export class StagedSiteEvent extends StagedWork {
  @tracked accessor eventType: SiteEventType = 'start_work';
  @tracked accessor eventKind: SiteEventKind = 'unload';

  constructor(
    store: Store,
    materialTransactionId: string,
    private readonly timeAndPlace: Pick<
      RecordOf<'site-event'>,
      'eventAt' | 'eventLatitude' | 'eventLongitude'
    >,
  ) {
    super(store, materialTransactionId);
  }

  get label(): string {
    return isProofOfDelivery(this) ? 'Proof of delivery' : `${humanize(this.eventType)} (${this.eventKind})`;
  }

  override get keptValues(): KeptValues {
    const { eventType, eventKind } = this;
    const { eventAt, eventLatitude, eventLongitude } = this.timeAndPlace;

    return {
      kind: 'event',
      eventType,
      eventKind,
      eventAt: eventAt?.toISOString(),
      eventLatitude: eventLatitude ?? undefined,
      eventLongitude: eventLongitude ?? undefined,
    };
  }

  *send(): Flow {
    const { materialTransactionId, eventType, eventKind } = this;
    // The server may have received the event before the page was closed, although its response was lost.
    if (this.store.peekAll('site-event').some((event) => this.isStoredAs(event))) return;

    yield* saveValues(
      this.store.create('site-event'),
      { materialTransactionId, eventType, eventKind, ...this.timeAndPlace },
      { meta: SITE_EVENT_META },
    );
  }

  private isStoredAs(event: RecordOf<'site-event'>): boolean {
    const secondOf = (time: Maybe<Date>) => time && Math.trunc(time.getTime() / 1000);

    return (
      !event.isNew &&
      event.materialTransactionId === this.materialTransactionId &&
      event.eventType === this.eventType &&
      event.eventKind === this.eventKind &&
      secondOf(event.eventAt) === secondOf(this.timeAndPlace.eventAt)
    );
  }
}

/** Deletes an inspection. The server deletes its rejections with it, so this drops them from the store. */
export function* destroyInspection(inspection: Inspection): Flow {
  const rejections = [...inspection.materialTransactionInspectionRejections];
  yield* inspection.destroyRecord();

  for (const rejection of rejections) rejection.unloadRecord();
}
