import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { Site } from '../sites/site';
import { TIME_CARD_APPROVAL_PROCESSES } from '../time-cards/approval-processes';
import { unique } from '../validators/unique';

/** A place where a customer's work is done. */
export class JobSite extends record(
  'job-site',
  {
    phoneNumber: string,
    phoneNumberFormatted: string({ readOnly: true }),
    notes: string,
    externalJobNumber: string,
    defaultTimeCardApprovalProcess: string,
    isStockpiling: boolean,
    isActive: boolean({ default: true }),
    canDelete: boolean({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),

    customer: belongsTo('customer'),
    broker: belongsTo('broker'),
    materialSite: belongsTo('material-site', { inverse: 'jobSites' }),
    jobs: hasMany('job', { inverse: 'jobSite' }),
  },
  { extends: Site, is: ['start-site'] },
) {
  /** "North Yard | Austin, TX" */
  get nameAndAddress(): string {
    return joinPresent([this.name, this.addressBrief], ' | ');
  }

  /** The plans of all jobs at this site. */
  get jobProductionPlans(): readonly RecordOf<'job-production-plan'>[] {
    return this.jobProductionPlansTask.value ?? [];
  }

  get jobProductionPlan(): RecordOf<'job-production-plan'> | undefined {
    return this.jobProductionPlans[0];
  }

  @lazy get jobProductionPlansTask(): ComputedTask<RecordOf<'job-production-plan'>[]> {
    return computedTask(
      this as JobSite,
      () => this.hasReceived('jobs') && this.idsOf('jobs'),
      function* () {
        const jobs = yield* this.load('jobs');
        const plans = yield* all(jobs.map((job) => job.load('jobProductionPlan')));

        return [...new Set(compact(plans))];
      },
    );
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: [validates.presence(), unique.jobSiteName(this)],
      address: validates.presence(),
      phoneNumber: validates.format({ type: 'phone', allowBlank: true }),
      defaultTimeCardApprovalProcess: validates.inclusion({
        in: TIME_CARD_APPROVAL_PROCESSES,
        allowBlank: true,
      }),
    }));
  }

  /**
   * If the user has typed the address and set its position, the server keeps that position. Otherwise, the server looks up the
   * address.
   */
  override beforeSave({ attributes }: OutgoingResource): void {
    delete attributes['address-formatted'];
    if (!this.isNew && !('address' in attributes)) return;

    if (this.isAddressLocked && this.isAddressGeocoded) {
      attributes['skip-address-geocoding'] = true;
    } else {
      delete attributes['address-latitude'];
      delete attributes['address-longitude'];
      // An earlier save may have set this flag.
      if (attributes['skip-address-geocoding']) attributes['skip-address-geocoding'] = false;
    }
  }
}
