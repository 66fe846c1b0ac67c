import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, failuresOf } from '@core/tasks/waits';
import { isListed } from '@data/loading/record-list';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { onItsDay } from '@lib/dates/time-ranges';
import { errorSentence } from '@lib/labels/error-sentence';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { startTimeOnDayOf } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { addCredential } from '../add-credential';
import {
  activeHolderOf,
  loadRequirements,
  type Requirement,
  requirementsOf,
  RESOURCE_TYPES,
  resourceRequirementIncludes,
  type ResourceType,
} from '../plan-crew';
import { switchCrewOn } from '../switch-crew-on';

export interface CopyOptions {
  source: Plan;
  targets: readonly Plan[];
  /** The chosen requirements of the source. */
  requirements: readonly Requirement[];
  isCopyingTimings: boolean;
  isValidatingOverlapping: boolean;
  skipExistingAssignments: boolean;
}

const SHARED_INCLUDES = ['job-site', 'crew-assignment-confirmation'];

/** What the server returns with each copy, so that every screen can show it at once. */
const COPY_INCLUDES: Record<ResourceType, string[]> = {
  labor: [...resourceRequirementIncludes.labor, ...SHARED_INCLUDES],
  equipment: [
    ...resourceRequirementIncludes.equipment,
    ...SHARED_INCLUDES,
    'labor-requirement-user',
    'labor-requirement-laborer',
  ],
};

interface Step {
  target: Plan;
  resourceType: ResourceType;
  existing: readonly Requirement[];
  /** The target's labor positions, by the id of the position that each was copied from. */
  counterparts: Map<string, Requirement>;
}

interface Copy {
  original: Requirement;
  /** The target's open position that the person or machine takes. Without it, the target gets a new one. */
  position?: Requirement;
}

interface CopyResult {
  /** The number of requirements to copy. It is 0 if the plans had all of them. */
  wantedCount: number;
  /** The reasons for which the server has refused some. */
  refusals: readonly ErrorObject[];
}

/**
 * Copies requirements to other plans. One refusal does not stop the rest.
 * It fails only before anything is copied, so that a second try makes no twins: when a target cannot be loaded, or cannot take
 * the source's start offset.
 */
export function* copyCrew(options: CopyOptions): Flow<CopyResult> {
  const { source, targets, requirements, isCopyingTimings, skipExistingAssignments } = options;
  const offset = source.defaultCrewRequirementStartAtOffsetMinutes;
  const steps: Step[] = [];

  for (const target of targets) {
    if (isCopyingTimings && offset && !target.defaultCrewRequirementStartAtOffsetMinutes)
      yield* saveValues(target, { defaultCrewRequirementStartAtOffsetMinutes: offset });

    const counterparts = new Map<string, Requirement>();
    // Copies people first, because machines refer to their operators.
    for (const resourceType of RESOURCE_TYPES) {
      const existing = yield* loadRequirements(target, resourceType);
      steps.push({ target, resourceType, existing, counterparts });
    }
  }

  const refusals: ErrorObject[] = [];
  let wantedCount = 0;

  for (const step of steps) {
    const { target, resourceType, existing } = step;
    const ofType = requirements.filter((original) => original.crewType === resourceType);
    const wanted = skipExistingAssignments
      ? missingFrom(existing, ofType)
      : ofType.map((original) => ({ original }));

    wantedCount += wanted.length;

    const [failure] = wanted.length > 0 ? yield* failuresOf([spawn(target, () => switchCrewOn(target))]) : [];
    if (failure) {
      refusals.push(...namedErrors(target.formattedJobName, failure));
      continue;
    }

    const outcomes = yield* all(
      wanted.map((copy) => spawn(target, () => copyRequirement(copy, step, options))),
    );
    refusals.push(...outcomes.flat());
  }

  return { wantedCount, refusals };
}

/**
 * Returns what the plan lacks, so that copying the same crew twice adds nothing. People and machines take open positions of their
 * classification first. An open position is copied only if the plan has no other of that classification left, open or filled.
 */
function missingFrom(existing: readonly Requirement[], originals: readonly Requirement[]): Copy[] {
  const isHeld = (original: Requirement) =>
    !!activeHolderOf(original) && existing.some((own) => isSameAssignment(own, original));
  const held = originals.filter(isHeld);
  const left = existing.filter((own) => !held.some((original) => isSameAssignment(own, original)));
  const isOpen = (original: Requirement) => !activeHolderOf(original);
  const wanted = originals.filter((original) => !held.includes(original));

  return sortBy(wanted, isOpen).flatMap((original) => {
    const index = left.findIndex(
      (own) => own.classificationId === original.classificationId && (isOpen(original) || !own.isAssigned),
    );
    const [position] = index === -1 ? [] : left.splice(index, 1);

    return isOpen(original) && position ? [] : { original, position };
  });
}

/**
 * Finds the labor position of the target that corresponds to a machine's operator. Open positions look alike, so each of them
 * stands for only one operator.
 */
function counterpartOf(operator: Requirement, { target, counterparts }: Step): Requirement | undefined {
  const taken = new Set(counterparts.values());
  const counterpart =
    counterparts.get(operator.id) ??
    requirementsOf(target, 'labor').find((own) => isSameAssignment(own, operator) && !taken.has(own));
  if (counterpart) counterparts.set(operator.id, counterpart);

  return counterpart;
}

function* copyRequirement(
  { original, position }: Copy,
  step: Step,
  options: CopyOptions,
): Flow<ErrorObject[]> {
  const { target } = step;
  const { source, isCopyingTimings, isValidatingOverlapping } = options;
  const { resourceClassificationId, projectCostClassificationId, note, mobilizationMethod } = original;
  const resourceId = activeHolderOf(original)?.id ?? null;
  const store = target.use(Store);
  const query = { include: COPY_INCLUDES[original.crewType] };
  const failures: unknown[] = [];

  const values = {
    // An open position keeps its own note and cost code.
    ...(!position && {
      jobProductionPlanId: target.id,
      resourceClassificationId,
      projectCostClassificationId,
      note,
      mobilizationMethod,
    }),
    isValidatingOverlapping,
    ...(isCopyingTimings && timingsOf(original, source, target)),
  };

  try {
    if (original.crewType === 'equipment') {
      const { laborRequirement: operator } = original;
      const copy = position?.crewType === 'equipment' ? position : store.create('equipment-requirement');
      const laborRequirementId = (operator && counterpartOf(operator, step)?.id) ?? copy.laborRequirementId;

      yield* saveValues(copy, { ...values, resourceId, laborRequirementId }, query);
    } else {
      // Assigns the person last, so that the server checks their credentials. If it refuses, the requirement stays open.
      const copy = yield* saveValues(position ?? store.create('labor-requirement'), values, query);
      step.counterparts.set(original.id, copy);

      const credentials = position ? [] : original.crewRequirementCredentialClassifications;
      for (const link of credentials.filter(isListed)) {
        try {
          yield* addCredential(copy, link.credentialClassificationId);
        } catch (failure) {
          failures.push(failure);
        }
      }

      if (resourceId) yield* saveValues(copy, { resourceId }, query);
    }
  } catch (failure) {
    failures.push(failure);
  }

  const name = original.resource?.nickname ?? original.classificationName ?? 'Unclassified';
  return namedErrors(name, failures);
}

const namedErrors = (name: string, failure: unknown): ErrorObject[] =>
  errorObjectsOf(failure).map(({ detail }) => ({ detail: `${name}: ${errorSentence(detail)}` }));

/** Returns the times for the copy. Somebody who starts 30 minutes before the job site does so on the target plan, too. */
function timingsOf({ startAt, endAt }: Requirement, source: Plan, target: Plan) {
  if (!startAt) return {};

  // A template has no day, and so no start at the job site. With one, the plans' own start times correspond to each other.
  const [from, to] =
    source.isTemplateOnly || target.isTemplateOnly
      ? [planStartNear(startAt, source), planStartNear(startAt, target)]
      : [source.jobSiteStartAt, target.jobSiteStartAt];
  if (!from || !to) return {};

  const start = addMinutes(to, wholeMinutesBetween(from, startAt));

  return { startAt: start, endAt: endAt && addMinutes(start, wholeMinutesBetween(startAt, endAt)) };
}

/** Returns the plan's start. For a template, this is its start time in the same day or night as `time`. */
function planStartNear(time: Date, plan: Plan): Maybe<Date> {
  if (!plan.isTemplateOnly || !plan.startTime) return plan.startAt;

  return onItsDay(startTimeOnDayOf(time, plan), { near: time }, zoneOf(plan));
}

function isSameAssignment(one: Requirement, other: Requirement): boolean {
  return one.resourceId === other.resourceId && one.classificationId === other.classificationId;
}
