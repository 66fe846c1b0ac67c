import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import type { RecordList } from '@data/loading/record-list';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';
import type { Right } from '@session/rights/rights';
import { RightsResolver } from '@session/rights/rights-resolver';
import { SessionUser } from '@session/user/session-user';
import { ClassificationOptions } from '../option-lists/classification-options';
import { MaterialTypeOptions } from '../option-lists/material-type-options';
import { mayEditRatesOf } from './may-edit-rates-of';

export const RATE_AGREEMENT_STATUSES = ['active', 'inactive'] as const;

/** The prices between a branch and a customer or trucker. */
export class RateAgreement extends record(
  'rate-agreement',
  {
    name: string,
    status: string<(typeof RATE_AGREEMENT_STATUSES)[number]>({ default: 'active' }),
    buyerType: string<'Customer' | 'Broker'>(),
    sellerType: string<'Broker' | 'Trucker'>(),
    canDelete: boolean({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
    buyer: belongsTo(['customer', 'broker']),
    seller: belongsTo(['broker', 'trucker']),
    // Read-only, because each rate and constraint names its agreement itself. Otherwise a save could replace the whole list by the
    // loaded part.
    rates: hasMany('rate', { readOnly: true }),
    driverDayTimeCardConstraints: hasMany('shift-set-time-card-constraint', { readOnly: true }),
  },
  { is: ['attachable'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      buyer: [validates.presence(), validates.belongsTo()],
      seller: [validates.presence(), validates.belongsTo()],
      status: [validates.presence(), validates.inclusion({ in: RATE_AGREEMENT_STATUSES })],
    }));
  }

  /** The materials to which a rate can be limited. */
  get allMaterialTypes(): RecordList<'material-type'> {
    return this.use(MaterialTypeOptions).all;
  }

  /** The trailer classes to which a rate can be limited. */
  get allTrailerClassifications(): RecordList<'trailer-classification'> {
    return this.use(ClassificationOptions).allTrailers;
  }

  get isEditableRights(): readonly Right[] {
    if (!this.buyerId || !this.sellerId) return [];

    const perspective = this.sellerModelName === 'broker' ? 'customer' : 'trucker';
    return this.use(RightsResolver).rightsFor({ perspective, modelName: 'rate-agreement', action: 'edit' });
  }

  get isEditable(): boolean | undefined {
    return this.isEditableTask.value;
  }

  get canEditRates(): boolean {
    const user = this.use(SessionUser);

    return (
      this.isEditable === true &&
      [this.seller, this.buyer].every((side) => !side?.isA('broker') || mayEditRatesOf(side, user))
    );
  }

  @lazy get isEditableTask(): ComputedTask<boolean> {
    const key = () => {
      const { isAdmin, membershipOptions } = this.use(SessionUser);
      return [this.buyerId, this.sellerId, this.isEditableRights, isAdmin, membershipOptions.value];
    };

    return computedTask(this as RateAgreement, key, function* (): Flow<boolean> {
      const [seller, buyer] = yield* all([this.load('seller'), this.load('buyer')]);
      if (!seller || !buyer) return false;

      return yield* this.use(RightsResolver).resolveRightsTask.perform({
        forOrgs: [seller, buyer],
        rights: this.isEditableRights,
      });
    });
  }

  /** Creates an unsaved scope for a new rate or constraint. It includes all shifts between the buyer and the seller. */
  @lazy get newShiftScopeTask(): Task<RecordOf<'shift-scope'>> {
    return task(this as RateAgreement, function* (): Flow<RecordOf<'shift-scope'>> {
      const buyer = yield* this.load('buyer');
      const isCustomers = buyer?.isA('customer');

      return this.use(Store).create('shift-scope', {
        organization: buyer,
        organizationType: isCustomers ? 'Customer' : 'Broker',
        tenderType: isCustomers ? 'CustomerTender' : 'BrokerTender',
        buyerIds: compact([this.buyerId]),
        sellerIds: compact([this.sellerId]),
        stateCodes: [],
        countryCodes: [],
      });
    });
  }
}
