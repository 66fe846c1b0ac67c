import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { PlanParts, SEGMENT_INCLUDE } from '@features/plans/editor/plan-parts';
import { PlanRoute } from '@features/plans/frame/plan.route';
import { PlanShifts } from '@features/shifts/plan-shifts/plan-shifts';

const QUALITY_CONTROL =
  'job-production-plan-material-types.job-production-plan-material-type-quality-control-requirements';

const INCLUDE = [
  'job-site',
  'business-unit',
  'developer',
  'project',
  'project.project-material-types',
  'certified-weigher',
  'template',
  'project-manager',
  'job-production-plan-material-sites',
  'job-production-plan-material-sites.job-production-plan',
  'job-production-plan-material-sites.material-site',
  'job-production-plan-material-types.unit-of-measure',
  'job-production-plan-material-types.default-cost-code',
  QUALITY_CONTROL,
  `${QUALITY_CONTROL}.quality-control-classification`,
  `${QUALITY_CONTROL}.job-production-plan-material-type`,
  // If the plan has any of these, its start cannot be moved alone.
  'job-schedule-shifts',
  'labor-requirements',
  'equipment-requirements',
  'job-production-plan-display-unit-of-measures',
  'job-production-plan-display-unit-of-measures.unit-of-measure',
];

/** Colleagues may change these, so they are loaded again each minute. */
const FOLLOWED = [
  'job-production-plan-status-changes.changed-by',
  'job-production-plan-status-changes.job-production-plan-cancellation-reason-type',
  ...SEGMENT_INCLUDE.map((link) => `job-production-plan-segments.${link}`),
  'job-production-plan-trailer-classifications.trailer-classification',
];

const REFRESH_INTERVAL = 60_000;

const META = {
  job_production_plan:
    'current_user_can_update,default_lbs_per_cubic_ft,is_time_card_payroll_certification_required',
  job_production_plan_material_type: 'can_delete',
  job_production_plan_material_site: 'can_delete',
  job_production_plan_trailer_classification: 'trailer_classification_equivalents',
};

export class EditPlanScreen extends Screen {
  /** The names of the open sections, joined by commas. An empty text means all. */
  @queryParam({ as: 's', replace: true }) accessor openSections = '';
  @queryParam({ replace: true }) accessor search = '';
}

export class EditPlanRoute extends Route {
  override screen = this.screenState(EditPlanScreen);

  override modelTask = modelTask(this, function* () {
    const plan = yield* this.use(Store).find('job-production-plan', this.param('job_production_plan_id'), {
      reload: true,
      other: { busted: 'all' },
      include: INCLUDE,
      meta: META,
    });

    // The segments come with the plan's page, which loads at the same time.
    yield* this.enclosing(PlanRoute).modelTask.wait();
    const segments = yield* plan.load('jobProductionPlanSegments');
    for (const segment of segments) if (!segment.isSaving) segment.rollback();

    return plan;
  });

  override activate(): void {
    // Refreshes the plan each minute, because several people may plan one day. A text that the user is typing stays.
    startPoll(this, { every: REFRESH_INTERVAL }, function* () {
      const plan = yield* this.use(Store).find('job-production-plan', this.param('job_production_plan_id'), {
        reload: true,
        include: [...INCLUDE, ...FOLLOWED],
        meta: META,
      });

      yield* this.use(PlanParts).refresh(plan.id);
      if (plan.requiresTrucking) yield* this.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);
    });
  }

  /** Clears the search. Otherwise, it would hide most of the next plan's form. */
  override deactivate(): void {
    this.screen.resetQuery();
  }
}
