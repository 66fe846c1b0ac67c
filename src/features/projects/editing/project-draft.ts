import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { QueryAll } from '@data/loading/query-all';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { PROJECT_META } from '@features/projects/frame/project.route';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { draftOf } from '@ui/forms/draft';
import { followUp } from '@ui/forms/follow-up';
import { relabelPlans } from './relabel-plans';

type Project = RecordOf<'project'>;

const TYPING_PAUSE_MS = 1000;
const MIN_NUMBER_LENGTH = 2;

const FIELDS = [
  'name',
  'number',
  'dueOn',
  'developerId',
  'projectManagerId',
  'estimatorId',
  'isInactiveExplicit',
  'isPrevailingWageExplicit',
  'isTimeCardPayrollCertificationRequiredExplicit',
] as const;

export interface ProjectDraftProps {
  brokerId: string;
  /** The project to edit. If it is left out, the form adds one. */
  project?: Project;
  /** The developer of a new project. The user can choose another one. */
  developerId?: Maybe<string>;
  estimatorId?: Maybe<string>;
  /** The manager of a new project. If it is left out, the user becomes the manager. */
  projectManagerId?: Maybe<string>;
}

/** The values of a project's form. If the developer has other projects with its number, the form says so. */
export class ProjectDraft extends draftOf('project', FIELDS, {
  from: ({ project, developerId, estimatorId, projectManagerId }: ProjectDraftProps) =>
    project ?? { developerId, estimatorId, projectManagerId },
  defaults: ({ project }, app) => (project ? {} : { projectManagerId: app.use(SessionUser).userId }),
}) {
  @tracked accessor duplicateProjects: readonly Project[] = [];
  @tracked accessor overrideDuplicatesValidation = false;

  readonly isNew = !this.props.project;

  readonly validations: Validations = validations(this, () => ({
    name: validates.presence(),
    developerId: validates.presence(),
    number: validates.inline(
      () =>
        this.duplicateProjects.length === 0 ||
        this.overrideDuplicatesValidation ||
        'Another project of this developer has this number',
    ),
  }));

  readonly fetchDuplicatesTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (number: Maybe<string>, developer: Maybe<string>): Flow {
      this.duplicateProjects = [];
      // The user has accepted only the duplicates of the earlier number, so this asks again.
      this.overrideDuplicatesValidation = false;
      if (!this.isNew || !developer || (number ?? '').length < MIN_NUMBER_LENGTH) return;

      yield* sleep(TYPING_PAUSE_MS);
      this.duplicateProjects = yield* this.use(QueryAll).perform('project', {
        filter: { number, developer },
        include: 'developer',
      });
    },
  );

  override setUp(): void {
    this.watch(
      () => [this.number?.trim(), this.developerId],
      ([number, developerId]) => this.fetchDuplicatesTask.start(number, developerId),
    );
  }

  *save(): Flow<Project> {
    const { brokerId, project = this.use(Store).create('project', { brokerId }) } = this.props;

    const { number, developerId, projectManagerId } = project;
    yield* saveValidValues(project, this.changesTo(project), { meta: PROJECT_META });
    if (!this.isNew)
      yield* followUp(project, () => relabelPlans(project, { number, developerId, projectManagerId }));

    return project;
  }
}
