import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'service-type-unit-of-measure-report';

export class BilledQuantity extends lightCopy(
  FOLDER,
  'service-type-unit-of-measure-quantity',
  [
    'quantityCustomer',
    'rateAmountCustomer',
    'amountCustomer',
    'quantityBroker',
    'rateAmountBroker',
    'rateAdjustmentsAmountBroker',
    'amountBroker',
    'rateBaseAmountBroker',
    'baseAmountBroker',
  ],
  { quantifies: belongsTo('time-card', { sync: true }) },
) {}

export class BilledCard extends lightCopy(FOLDER, 'time-card', ['startAt', 'addressTimeZoneId']) {}
