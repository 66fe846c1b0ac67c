import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { BulkRun } from '@data/persistence/bulk-run';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { isBefore, isSameInstant } from '@lib/dates/compare-dates';
import { type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { startOfMinute } from '@lib/dates/instant';
import { instantAt, timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { without } from '@lib/lists/membership';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { absenceZone } from '@records/crews/absence-zone';
import { tellOfShiftsAhead } from '@records/shifts/shifts-ahead';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { draftOf } from '@ui/forms/draft';
import type { Resource, Unavailability } from './resource';

interface Selected {
  type: 'user' | 'equipment';
  id: string;
}

export interface UnavailabilitySource {
  /** The period to edit. */
  period?: Unavailability;
  /** The person or machine that gets a new period. Without one, the user chooses among the crews of `customerId`. */
  resource?: Resource;
  customerId?: string;
  /** The first day of a new period. If missing, this is today. */
  day?: Day;
}

/** Edits one period, or adds the same period for several people and machines. */
export class UnavailabilityDraft extends draftOf(
  'resource-unavailability',
  ['startAt', 'endAt', 'description'],
  {
    from: ({ period }: UnavailabilitySource & { uploads: Uploads }) => period,
    defaults: ({ period, day, resource }, app) => {
      const zone = absenceZone(resource) || app.use(NavHierarchy).timeZoneId;
      const first = day ?? app.use(DateTimeFormatter).today(zone);

      return period ? {} : { startAt: startOfDay(first, zone), endAt: startOfMinute(endOfDay(first, zone)) };
    },
  },
) {
  @tracked accessor userIds: readonly string[] = [];
  @tracked accessor equipmentIds: readonly string[] = [];

  readonly isNew = !this.props.period;
  /**
   * An end that nobody has chosen: that of a proposed coming day, or one that has moved along with a later start. It follows each
   * new start. The end of an absence from today stays, because somebody may enter one that began on Monday and lasts until today.
   */
  private movedEndAt = this.isNew && isBefore(this.use(Clock).now(), this.startAt) ? this.endAt : undefined;
  readonly picksResources = this.isNew && !this.props.resource;

  readonly validations: Validations = validations(this, () => ({
    startAt: this.isNew && validates.presence(),
    endAt: [
      this.isNew && validates.presence(),
      validates.inline(
        () => !this.startAt || !this.endAt || this.endAt > this.startAt || 'The end must be after the start.',
      ),
    ],
    userIds:
      this.picksResources &&
      validates.inline(
        () =>
          this.userIds.length + this.equipmentIds.length > 0 || 'Choose a laborer or a piece of equipment.',
      ),
  }));

  get zone(): Zone {
    const { period, resource } = this.props;

    return absenceZone(period?.resource ?? resource) || this.use(NavHierarchy).timeZoneId;
  }

  /** Sets the start. If the end would come before it, the end moves to the same day. So half a day off stays half a day. */
  readonly setStartAt = (startAt: Date): void => {
    const { endAt, zone } = this;
    this.startAt = startAt;
    if (!endAt || (endAt > startAt && !isSameInstant(endAt, this.movedEndAt))) return;

    const day = dayOf(startAt, zone);
    const sameTime = instantAt(day, timeOf(endAt, zone), zone);
    this.endAt = this.movedEndAt = sameTime > startAt ? sameTime : startOfMinute(endOfDay(day, zone));
  };

  *save(): Flow {
    const { period, resource, uploads } = this.props;

    if (period) yield* uploads.attachOnceSaved(saveValidValues(period, this.changesTo(period)));
    else if (resource)
      yield* uploads.attachOnceSaved(saveValidValues(this.blank(), { ...this.values, resource }));
    else yield* this.saveForSelected();

    const absent = resource ?? period?.resource;
    // Belongs to the app, because the dialog closes without waiting for it.
    if (absent && !absent.isA('equipment') && !isBefore(this.endAt, this.use(Clock).now()))
      task(this.app, tellOfShiftsAhead).start(absent, this);
  }

  /** Saves a period for each selected person or machine. Saved ones leave the selection, so that the next try skips them. */
  private *saveForSelected(): Flow {
    const selected: Selected[] = [
      ...this.userIds.map((id) => ({ type: 'user' as const, id })),
      ...this.equipmentIds.map((id) => ({ type: 'equipment' as const, id })),
    ];
    const run = new BulkRun<Selected>(this.use(Store));
    const save = ({ type, id }: Selected) =>
      saveValidValues(this.blank(), { ...this.values, resourceModelName: type, resourceId: id });

    for (const { type, id } of yield* run.change(selected, save, { isOneByOne: true })) {
      if (type === 'user') this.userIds = without(this.userIds, id);
      else this.equipmentIds = without(this.equipmentIds, id);
    }
    run.throwRefusals((each) => this.nameOf(each));
  }

  private nameOf({ type, id }: Selected): string {
    const store = this.use(Store);
    const resource =
      type === 'user'
        ? store.peekAll('laborer-for-selection').find(({ userId }) => userId === id)
        : store.peek('equipment-for-selection', id);

    return resource?.label ?? 'Unnamed';
  }

  private blank(): Unavailability {
    return this.use(Store).create('resource-unavailability');
  }
}
