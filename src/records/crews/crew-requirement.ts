import { belongsTo, boolean, dateTime, hasMany, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { expectedStartAt } from '@records/plans/plan-start';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { crewDayOf, crewTimingEffective } from './crew-timing';

/** A plan's need for one laborer or one piece of equipment. */
export class CrewRequirement extends record(
  'crew-requirement',
  {
    /** Blank if the requirement follows the times of its plan. */
    startAt: dateTime,
    endAt: dateTime,
    startAtEffective: dateTime({ readOnly: true }),
    endAtEffective: dateTime({ readOnly: true }),
    timeZoneId: string<Zone>({ readOnly: true }),
    note: string,
    mobilizationMethod: string,
    calculatedMobilizationMethod: string({ readOnly: true }),
    /** If false, the server also accepts a person or machine that is booked elsewhere at that time. */
    isValidatingOverlapping: boolean({ sent: 'whileOff' }),
    assignmentConfirmationUuid: string({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),

    jobProductionPlan: belongsTo('job-production-plan'),
    /** The plan's job site. */
    jobSite: belongsTo('job-site', { readOnly: true }),
    resource: belongsTo(['laborer', 'equipment']),
    resourceClassification: belongsTo(['labor-classification', 'equipment-classification'], {
      alias: 'classification',
    }),
    projectCostClassification: belongsTo('project-cost-classification'),
    craftClass: belongsTo('craft-class'),
    crewAssignmentConfirmation: belongsTo('crew-assignment-confirmation', { readOnly: true }),
    crewRequirementCredentialClassifications: hasMany('crew-requirement-credential-classification', {
      readOnly: true,
    }),

    meta: meta<{ assignment_candidates: readonly number[] }>(),
  },
  { is: ['time-sheet-able'] },
) {
  get isAssigned(): boolean {
    return Boolean(this.resourceId);
  }

  get classificationName(): Maybe<string> {
    return this.resourceClassification?.name;
  }

  /** The start to propose for hours or for a lowboy. If the requirement has no start, this is the plan's. */
  get expectedStartAt(): Maybe<Date> {
    const { startAtEffective, jobProductionPlan: plan } = this;
    return startAtEffective ?? (plan && expectedStartAt(plan));
  }

  /** The end to propose when somebody enters hours. If the job was called off, this is blank, and people enter when they left. */
  get expectedEndAt(): Maybe<Date> {
    const { endAtEffective, jobProductionPlan: plan } = this;
    return plan && isCalledOff(plan) ? undefined : endAtEffective;
  }

  get startOnEffective(): Maybe<Day> {
    return crewDayOf(this);
  }

  get endOnEffective(): Maybe<Day> {
    return this.endAtEffective && dayOf(this.endAtEffective, zoneOf(this));
  }

  get timingEffective(): string | undefined {
    return crewTimingEffective(this);
  }
}
