import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, json, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { fetchMetaAttribute } from '@data/loading/fetch-meta-attribute';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import type { Maybe } from '@lib/values/presence';

export type TicketMaker = 'material_site' | 'user';

/** A material site of a plan, with the choice of who enters its tickets. */
export class JobProductionPlanMaterialSite extends record('job-production-plan-material-site', {
  isDefault: boolean,
  defaultTicketMaker: string<TicketMaker>(),
  /** The materials for which the driver enters the tickets, even if the plant does so for the others. */
  userTicketMakerMaterialTypeIds: integerIds,
  // If these two are null, the rules of the material site apply.
  planRequiresSupplierSpecificMaterialTypes: json<boolean>({ default: null }),
  planRequiresSiteSpecificMaterialTypes: json<boolean>({ default: null }),
  calculatedTravelMiles: number({ readOnly: true }),
  calculatedTravelMinutes: number({ readOnly: true }),

  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanMaterialSites' }),
  materialSite: belongsTo('material-site', { inverse: 'jobProductionPlanMaterialSites' }),

  meta: meta<{ can_delete: boolean }>(),
}) {
  get materialSiteName(): Maybe<string> {
    return this.materialSite?.name;
  }

  get canDelete(): boolean {
    return this.isNew || !!fetchMetaAttribute(this, 'can_delete');
  }

  /** The plan's materials that come from this site, or go to it. Undefined if the plan is not loaded. */
  get relatedJobProductionPlanMaterialTypes(): RecordOf<'job-production-plan-material-type'>[] | undefined {
    return this.jobProductionPlan?.jobProductionPlanMaterialTypes.filter(
      ({ materialSiteId }) => !!materialSiteId && materialSiteId === this.materialSiteId,
    );
  }

  get defaultTicketMakerFromMaterialSite(): TicketMaker {
    return this.materialSite?.isTicketMaker ? 'material_site' : 'user';
  }

  /** Who enters the tickets: the plan's choice, or else the site's own default. */
  get ticketMaker(): TicketMaker {
    return this.defaultTicketMaker ?? this.defaultTicketMakerFromMaterialSite;
  }

  get isDefaultTicketMakerMaterialSite(): boolean {
    return this.ticketMaker === 'material_site';
  }

  get isUserTicketMaker(): boolean {
    return this.ticketMaker === 'user';
  }

  get userTicketMakerMaterialTypes(): RecordOf<'material-type'>[] {
    return this.userTicketMakerMaterialTypesTask.value ?? [];
  }

  @lazy get userTicketMakerMaterialTypesTask(): ComputedTask<RecordOf<'material-type'>[]> {
    return computedTask(
      this as JobProductionPlanMaterialSite,
      () => this.userTicketMakerMaterialTypeIds,
      function* (ids) {
        return yield* this.use(FindAndLoadMissing).all('material-type', ids);
      },
    );
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      jobProductionPlan: validates.presence(),
      materialSite: validates.presence(),
    }));
  }

  override beforeSave({ attributes }: OutgoingResource): void {
    if (this.isNew && this.materialSite) attributes['default-ticket-maker'] = this.ticketMaker;
  }
}
