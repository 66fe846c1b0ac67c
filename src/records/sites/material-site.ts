import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, string, boolean } from '@core/store/fields';
import { computedTask } from '@core/tasks/computed-task';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import { findBrokerVendor } from './find-broker-vendor';
import { loadSiteDay } from './load-site-day';
import { Site } from './site';

/** A supplier's plant, quarry or yard. A portable plant has a child site for each place where it has stood. */
export class MaterialSite extends record(
  'material-site',
  {
    externalMaterialSiteId: string,
    phoneNumber: string,
    /** The radio channel on which drivers call the plant. */
    cbChannel: string,
    /** Drivers read them with the place. */
    notes: string,
    operatingStatus: string<'active' | 'inactive'>({ default: 'active' }),
    isPortable: boolean({ default: false }),
    /** Whether a portable plant is at this place now. */
    isProductive: boolean({ default: false }),
    /** Whether the site has a scale, and so makes its own tickets. */
    isTicketMaker: boolean({ default: false }),
    canBeStartSite: boolean({ default: true }),
    canBeJobMaterialSite: boolean({ default: true }),
    materialTransactionIntegration: boolean({ default: false }),
    planRequiresSupplierSpecificMaterialTypes: boolean,
    planRequiresSiteSpecificMaterialTypes: boolean,

    materialSupplier: belongsTo('material-supplier', { inverse: 'materialSites' }),
    parent: belongsTo('material-site', { inverse: 'children' }),
    children: hasMany('material-site', { inverse: 'parent' }),
    activeChild: belongsTo('material-site', { readOnly: true }),
    activeChildren: hasMany('material-site', { readOnly: true }),
    defaultOperationsContact: belongsTo('user'),
    supplyMaterialTypes: hasMany('material-type', { inverse: 'supplyMaterialSites' }),
    dumpMaterialTypes: hasMany('material-type', { inverse: 'dumpMaterialSites' }),
    inventoryEstimates: hasMany('inventory-estimate', { inverse: 'materialSite' }),
    jobSites: hasMany('job-site'),
    jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site'),
  },
  { extends: Site, is: ['start-site', 'subject'] },
) {
  get isActive() {
    return this.operatingStatus === 'active';
  }

  @lazy get brokerVendor() {
    return computedTask(
      this,
      () => [this.id, this.materialSupplierId],
      () => findBrokerVendor(this),
    );
  }

  @lazy get fetchAllTransactionsOnDateTask() {
    return task(this, (date: Day) => loadSiteDay(this, date));
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: validates.presence(),
      address: validates.presence(),
      materialSupplier: validates.presence(),
    }));
  }
}
