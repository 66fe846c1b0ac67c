import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { isObject } from '@lib/values/objects';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { MaterialType } from '@records/materials/material-type';
import type { MaterialTypeUnavailability } from '@records/materials/material-type-unavailability';
import type { JobProductionPlan } from '@records/plans/job-production-plan';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Changes } from '@ui/forms/changes';

interface Props {
  materialType: MaterialType;
  unavailability?: MaterialTypeUnavailability;
}

/** Reads the ids of the plans that prevent the change. In that case, the server's error is "message | {JSON}". */
export function readOverlap(detail: string): { message: string; planIds: string[] } {
  const [message = '', ...json] = detail.split('|');

  try {
    const data: unknown = JSON.parse(json.join('|'));
    const ids = isObject(data) && 'overlapping_job_production_plan_ids' in data;
    if (ids)
      return {
        message: message.trim(),
        planIds: [data.overlapping_job_production_plan_ids].flat().map(String),
      };
  } catch {
    // Without valid JSON, the error is an ordinary message.
  }
  return { message: detail, planIds: [] };
}

/** The form of an unavailability. The user picks whole days: the first counts from its start, the last to its end. */
export class UnavailabilityDraft extends ViewState<Props> {
  readonly isNew = !this.props.unavailability;

  @tracked accessor startAt: Date | null =
    this.props.unavailability?.startAt ?? startOfDay(this.today, this.zone);
  /** Null for an unavailability without an end. The form must not propose an end for it. */
  @tracked accessor endAt: Date | null = this.props.unavailability
    ? (this.props.unavailability.endAt ?? null)
    : endOfDay(this.today, this.zone);
  @tracked accessor description = this.props.unavailability?.description ?? '';

  private readonly changes = Changes.of(this, ['startAt', 'endAt', 'description']);

  @tracked accessor overlappingPlans: readonly JobProductionPlan[] = [];

  readonly validations: Validations = validations(this, () => ({
    startOn: validates.presence({ message: 'Required' }),
    // A new form proposes today as the last day. If the user then only picks a later first day, the server stores a period that
    // never applies.
    endOn: validates.inline(
      () =>
        !this.startAt ||
        !this.endAt ||
        this.startAt <= this.endAt ||
        'This is before the first day, so the material stays available.',
      { isWarning: true },
    ),
  }));

  private get zone(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  private get today(): Day {
    return this.use(DateTimeFormatter).today(this.zone);
  }

  get startOn(): Day | null {
    return this.startAt && dayOf(this.startAt, this.zone);
  }

  set startOn(day: Day | null) {
    this.startAt = day ? startOfDay(day, this.zone) : null;
  }

  get endOn(): Day | null {
    return this.endAt && dayOf(this.endAt, this.zone);
  }

  set endOn(day: Day | null) {
    this.endAt = day ? endOfDay(day, this.zone) : null;
  }

  *save(): Flow {
    const { materialType, unavailability } = this.props;
    this.overlappingPlans = [];

    try {
      yield* saveValues(
        unavailability ?? this.use(Store).create('material-type-unavailability', { materialType }),
        this.changes.to(unavailability),
      );
    } catch (failure) {
      const [first, ...others] = errorObjectsOf(failure);
      if (!first) throw failure;

      const { message, planIds } = readOverlap(first.detail);
      if (planIds.length > 0) {
        // If the plans cannot be loaded, the form shows only the server's reason.
        const plans = this.use(QueryAll).perform('job-production-plan', {
          filter: { id: planIds.join(',') },
          include: 'customer',
        });
        this.overlappingPlans = yield* orIfFailed(plans, []);
      }

      throw new ServerError([{ ...first, detail: message }, ...others]);
    }
  }
}
