/*
 * Defines the records behind the board's cards, each limited to the fields that the board reads.
 * The plan is the centre, and the customer, planner, materials and other related records share its
 * 'job-production-plan.schedule' prefix. Getters turn raw fields into what cards and filters show.
 */
import { view } from '@data/records/record';
import { formatJobName } from '@lib/labels/job-labels';
import { splitCommaList } from '@lib/lists/membership';
import { initials } from '@lib/text/initials';
import { compact } from '@lib/values/presence';
import { isPatching } from '@records/plans/is-patching';
import { isNightJob } from '@records/plans/plan-start';

/** A plan's card on the planning board. */
export class BoardPlan extends view(
  'job-production-plan.schedule',
  'job-production-plan',
  // oxfmt-ignore
  [
    'status', 'startOn', 'startTime', 'isTemplate', 'isOnHold', 'jobName', 'jobNumber', 'colorHex', 'plannedTons',
    'materialTypeUltimateParentQualifiedNames', 'customer', 'businessUnit', 'planner', 'projectManager', 'project',
    'jobProductionPlanMaterialTypes', 'jobProductionPlanSegments',
  ],
) {
  /**
   * Falls from the job name to a formatted name and then to a fixed text, so a card always has
   * something to link and to announce.
   */
  get label(): string {
    return this.jobName || formatJobName(this) || 'Unnamed plan';
  }

  get isNightJob(): boolean {
    return isNightJob(this);
  }

  get isPatchingJob(): boolean {
    return isPatching(this);
  }

  get isNotPatchingJob(): boolean {
    return !this.isPatchingJob;
  }

  /**
   * Materials without a site are left out, but a site used by two materials appears twice.
   */
  get materialSiteIds(): string[] {
    return compact(this.jobProductionPlanMaterialTypes.map((material) => material.materialSiteId));
  }

  /**
   * The field holds one comma-separated text; this gives its parts.
   */
  get ultimateMaterialTypes(): string[] {
    return splitCommaList(this.materialTypeUltimateParentQualifiedNames);
  }
}

export class BoardMaterial extends view('job-production-plan.schedule', 'job-production-plan-material-type', [
  'materialSite',
]) {}

export class BoardSegment extends view('job-production-plan.schedule', 'job-production-plan-segment', [
  'description',
]) {}

export class BoardUser extends view('job-production-plan.schedule', 'user', ['name']) {
  /**
   * Gives a text even when no initials can be made, so callers need no check.
   */
  get initials(): string {
    return initials(this.name) ?? '';
  }
}

export class BoardCustomer extends view('job-production-plan.schedule', 'customer', [
  'companyName',
  'defaultTimeZoneId',
  'broker',
]) {}

export class BoardBroker extends view('job-production-plan.schedule', 'broker') {}

export class BoardBusinessUnit extends view('job-production-plan.schedule', 'business-unit') {}

export class BoardMaterialSite extends view('job-production-plan.schedule', 'material-site', ['name']) {}

export class BoardProject extends view('job-production-plan.schedule', 'project', ['name']) {}
