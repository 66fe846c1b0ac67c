import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import type { Task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import type { ModelTask } from '@data/loading/model-task';
import { type Day, daysBetween } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { AccessToken } from '@platform/access-token/access-token';
import { IdleDetector } from '@platform/idle/idle-detector';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Drag } from '@ui/drag/drag';
import { Confirm } from '@ui/overlays/confirm';
import { reaction } from 'mobx';
import type { CrewPlan } from '../crew-plans/crew-plan-filters';
import { PlanSelection } from './bulk/plan-selection';
import { BoardCells } from './cells/board-cells';
import { PlanHighlight } from './cells/plan-highlight';
import { BoardPlanObjects } from './changes/board-plan-objects';
import type { CrewBoardScreen } from './crew-board-screen';
import { BoardDrops, type Cargo, nameOfCargo } from './drops/board-drops';
import { BoardAbsences } from './loads/board-absences';
import { BoardPlans } from './loads/board-plans';
import { BoardRequirements } from './loads/board-requirements';
import { BoardProjects } from './rows/board-projects';
import { BoardRows } from './rows/board-rows';
import { RequirementPressure } from './rows/requirement-pressure';
import type { BoardRow } from './rows/row-rules';
import { Viewport } from './viewport';

export interface CrewBoardProps {
  screen: CrewBoardScreen;
  /** The customer whose board this is. Blank on the branch's board, where the user chooses customers. */
  customerId: string | undefined;
}

export type CrewBoardDialog =
  | { kind: 'move-plan'; plan: CrewPlan; row: Maybe<BoardRow> }
  | {
      kind: 'copy-plan' | 'assign' | 'schedule-changes' | 'reschedule' | 'details' | 'abandon';
      plan: CrewPlan;
    }
  | { kind: 'new-plan'; day: Day; row: Maybe<BoardRow> };

type BoardLoad = Pick<ModelTask<unknown>, 'isRunning' | 'errors' | 'retry'>;

const loadOf = (task: Task): BoardLoad => ({
  isRunning: task.isRunning,
  errors: task.isRunning ? [] : task.serverErrors,
  retry: task.start,
});

/** The state of the crew board. Each part of it has a class of its own. */
export class CrewBoard extends ViewState<CrewBoardProps> {
  readonly viewport: Viewport = new Viewport(this);
  readonly plans: BoardPlans = new BoardPlans(this);
  readonly requirements: BoardRequirements = new BoardRequirements(this);
  readonly absences: BoardAbsences = new BoardAbsences(this);
  readonly projects: BoardProjects = new BoardProjects(this);
  readonly rows: BoardRows = new BoardRows(this);
  readonly pressure: RequirementPressure = new RequirementPressure(this);
  readonly objects: BoardPlanObjects = new BoardPlanObjects(this);
  readonly cells: BoardCells = new BoardCells(this);
  readonly selection: PlanSelection = new PlanSelection(this);
  readonly highlight: PlanHighlight = new PlanHighlight(this);
  readonly drops: BoardDrops = new BoardDrops(this);
  readonly drag = new Drag<Cargo>(nameOfCargo);

  /** In draft mode, changes wait on the board until the user commits or drops them. */
  @tracked accessor isDraftMode = false;
  @tracked accessor isShowingForecast = false;
  @tracked accessor dialog: CrewBoardDialog | null = null;

  override setUp(): void {
    this.onDestroy(this.use(UnsavedWork).add(() => this.objects.drafts.length > 0));
    this.onDestroy(this.use(Router).addGate((transition) => this.askToLeave(transition)));
    // The rows load first, because their classifications decide which open requirements load.
    for (const part of [this.rows, this.plans, this.requirements, this.absences, this.projects]) part.setUp();
    // Only the absences have a poll, and the board is open all day.
    this.onDestroy(reaction(() => this.use(IdleDetector).returnCount, this.reload));
  }

  /** Asks before the user leaves a board with drafts, because they would be lost. Drafts that are being committed are safe. */
  private async askToLeave(transition: Transition): Promise<void> {
    const { drafts, commitDraftsTask } = this.objects;
    if (transition.isQueryOnly || transition.intent === 'recovery') return;
    if (drafts.length === 0 || commitDraftsTask.isRunning) return;
    // After a logout, the drafts cannot be committed, so there is nothing to ask.
    if (!this.use(AccessToken).value) return;

    const isLeaving = await this.use(Confirm).ask({
      title: `Leave without ${countOf(drafts.length, 'draft')}?`,
      message: 'Moves that you have not committed are forgotten.',
      confirmLabel: 'Leave',
      cancelLabel: 'Stay',
      isDestructive: true,
    });
    // Drops the drafts now. Otherwise, an address that redirects would ask again.
    if (isLeaving) for (const draft of drafts) draft.reset();
    else transition.abort();
  }

  get screen(): CrewBoardScreen {
    return this.props.screen;
  }

  @cached get customerIds(): readonly string[] {
    const { customerId, screen } = this.props;

    return customerId ? [customerId] : screen.customerIds;
  }

  @cached get range(): DayRange {
    return this.screen.days;
  }

  @cached get days(): readonly Day[] {
    return daysBetween(this.range.startOn, this.range.endOn);
  }

  /** All loads that the board needs. If one of them fails, the board says so and offers a retry. */
  get loads(): readonly BoardLoad[] {
    const { plans, rows, projects, requirements, absences } = this;

    return [
      plans.fetchPlansTask,
      rows.fetchCrewsTask,
      projects.fetchProjectsTask,
      projects.fetchMaterialSitesTask,
      loadOf(requirements.fetchAssignedRequirementsTask),
      loadOf(absences.fetchUnavailabilityScheduleTask),
    ];
  }

  /** Loads everything again. Only what has changed is redrawn. */
  readonly reload = (): void => {
    this.plans.fetchPlansTask.reload();
    this.projects.reload();
    this.requirements.reloadAll();
    this.rows.reloadTask.start();
    this.absences.fetchUnavailabilityScheduleTask.start();
  };

  readonly openDialog = (dialog: CrewBoardDialog): void => {
    this.dialog = dialog;
  };

  readonly closeDialog = (): void => {
    this.dialog = null;
  };
}
