import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { failuresOf } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import { addDays, type Day, daysApart } from '@lib/dates/day';
import { uniqBy } from '@lib/lists/uniq';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { draftOf } from '@ui/forms/draft';
import type { KeyResult, Objective, ObjectiveTree } from '../tree/objective-tree';
import { InterestDraft } from './interest-draft';
import { KeyResultDraft } from './key-result-draft';

const FIELDS = [
  'name',
  'nameSummaryExplicit',
  'description',
  'commitment',
  'status',
  'startOn',
  'endOn',
  'templateScope',
  'ownerId',
  'salesResponsiblePersonId',
  'parent',
] as const;

/** The values of every play. A play is a template, so it has no people, dates or project. */
const BLANK_IN_PLAYS = {
  ownerId: null,
  salesResponsiblePersonId: null,
  startOn: null,
  endOn: null,
  projectId: null,
  status: 'unknown',
};

const INCLUDE = 'project,owner,sales-responsible-person,parent,key-results';
const NEW_ROWS = 3;

export interface ObjectiveDraftProps {
  /** The objective to edit, or the play to copy. */
  objective?: Objective;
  isClone?: boolean;
  isTemplate?: boolean;
  organization?: Objective['organization'];
  projectId?: Maybe<string>;
  parent?: Maybe<Objective | KeyResult>;
  tree: ObjectiveTree;
}

/** Edits an objective with its key results and stakeholders. A copy of a play also has the objectives beneath it. */
export class ObjectiveDraft extends draftOf('objective', FIELDS, {
  from: ({ objective }: ObjectiveDraftProps) => objective,
  defaults: ({ isTemplate }) => ({ status: isTemplate ? 'unknown' : 'not_started' }),
}) {
  /** The saved record. Kept after a refusal, so that the next try does not create a second one. */
  private saved = this.props.isClone ? undefined : this.props.objective;

  readonly isNew = !this.saved;
  readonly isTemplate = this.saved?.isTemplate ?? this.props.isTemplate ?? false;

  @tracked accessor keyResults: readonly KeyResultDraft[] = this.props.objective
    ? this.props.objective.keyResults.map(
        (keyResult) => new KeyResultDraft(this.app, { keyResult, isCopy: this.props.isClone }),
      )
    : Array.from({ length: NEW_ROWS }, () => new KeyResultDraft(this.app, {}));

  @tracked accessor interests: readonly InterestDraft[] = (
    this.props.objective?.objectiveStakeholderClassifications ?? []
  ).map((interest) => new InterestDraft(this.app, { interest, isCopy: this.props.isClone }));

  /** The objectives beneath this one. Only a copy has them here, because saved objectives have their own forms. */
  @tracked accessor children: readonly { draft: ObjectiveDraft; parentKeyResult?: KeyResultDraft }[] = [];

  /** If true, a new start moves all other dates by the same number of days. */
  @tracked accessor movesDatesWithStart = this.props.isClone ?? false;
  /** If true, a new end moves all other dates by the same number of days. */
  @tracked accessor movesDatesWithEnd = this.props.isClone ?? false;

  readonly validations: Validations = validations(this, () => ({
    name: validates.presence(),
    endOn: validates.inline(
      () => !this.startOn || !this.endOn || this.endOn >= this.startOn || 'must not be before the start',
    ),
    keyResults: validates.hasMany(),
    interests: validates.hasMany(),
  }));

  constructor(app: App, props: ObjectiveDraftProps) {
    super(app, props);

    if (!this.saved) this.parent = props.parent ?? null;
    // The status of a play says nothing, so a copy does not take it.
    if (props.isClone && !this.isTemplate) this.status = 'not_started';
    if (props.isClone && props.objective) this.children = this.copiesBeneath(props.objective);
  }

  /** Moves all dates so that the objective starts today. The dates of a play only say how long each part takes. */
  startToday(): this {
    if (this.startOn) this.moveDates(daysApart(this.startOn, this.use(DateTimeFormatter).readersToday()));

    return this;
  }

  readonly setStart = (day: Maybe<Day>): void => {
    if (this.movesDatesWithStart && day && this.startOn) this.moveDates(daysApart(this.startOn, day));
    else this.startOn = day;
  };

  readonly setEnd = (day: Maybe<Day>): void => {
    if (this.movesDatesWithEnd && day && this.endOn) this.moveDates(daysApart(this.endOn, day));
    else this.endOn = day;
  };

  /**
   * Saves the objective first, because everything else belongs to it. After that, a refused part does not stop the others. The
   * next try sends only what was refused.
   */
  *save(): Flow<Objective> {
    const objective = yield* this.saveOwnValues();

    const failures = [
      ...(yield* this.saveEach(
        this.keyResults.filter(({ isUntouched }) => !isUntouched),
        objective,
      )),
      ...(yield* this.saveEach(this.interests, objective)),
      ...(yield* this.saveChildren(objective)),
    ];
    if (failures.length > 0) throw new ServerError(uniqBy(errorObjectsOf(failures), 'detail'));

    return objective;
  }

  private *saveOwnValues(): Flow<Objective> {
    const { organization, projectId = null } = this.props;
    const objective = this.saved ?? this.use(Store).create('objective', { organization });
    const fixed = this.isTemplate
      ? { ...BLANK_IN_PLAYS, isTemplate: true }
      : { isTemplate: false, ...(objective.isNew && { projectId }) };

    const changes = {
      ...this.changesTo(objective),
      ...(objective.isNew ? fixed : changedValues(objective, fixed)),
    };
    if (objective.isNew || !isEmptyObject(changes))
      this.saved = yield* saveValidValues(objective, changes, { include: INCLUDE });

    return objective;
  }

  private saveEach(
    drafts: readonly (KeyResultDraft | InterestDraft)[],
    objective: Objective,
  ): Flow<unknown[]> {
    return failuresOf(drafts.map((draft) => spawn(draft, () => draft.saveFor(objective))));
  }

  private saveChildren(objective: Objective): Flow<unknown[]> {
    const runs = this.children.flatMap(({ draft, parentKeyResult }) => {
      // If the user has removed the key result above this child, the child belongs to the objective itself.
      const isKeyResultKept =
        parentKeyResult && this.keyResults.includes(parentKeyResult) && !parentKeyResult.isUntouched;
      const parent = isKeyResultKept ? parentKeyResult.saved : objective;
      if (!parent) return [];

      draft.parent = parent;
      return [spawn(draft, () => draft.save())];
    });

    return failuresOf(runs);
  }

  private moveDates(days: number): void {
    if (this.startOn) this.startOn = addDays(this.startOn, days);
    if (this.endOn) this.endOn = addDays(this.endOn, days);

    for (const keyResult of this.keyResults) keyResult.moveDates(days);
    for (const { draft } of this.children) draft.moveDates(days);
  }

  private copiesBeneath(play: Objective): { draft: ObjectiveDraft; parentKeyResult?: KeyResultDraft }[] {
    const { tree } = this.props;
    const copy = (objective: Objective) =>
      new ObjectiveDraft(this.app, { ...this.props, objective, isTemplate: this.isTemplate, parent: null });

    return [
      ...tree.childrenOf(play).map((child) => ({ draft: copy(child) })),
      ...play.keyResults.flatMap((keyResult, index) =>
        tree
          .childrenOf(keyResult)
          .map((child) => ({ draft: copy(child), parentKeyResult: this.keyResults[index] })),
      ),
    ];
  }
}
