import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { Masking } from '@data/masking/masking';
import { lightCopies, lightCopy } from '@data/records/record';
import { getBestUrl } from '@records/attachments/best-url';
import { getFileExtension, isImageFile } from '@records/attachments/file-names';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { calculateTotalMinutes, endAtDateOf } from '@records/time-cards/total-minutes';
import type { ReportContractor } from './report-shift';

const FOLDER = 'time-card.report';

/** The light copy of a card in the printed report. */
export class ReportCard extends lightCopy(
  FOLDER,
  'time-card',
  // oxfmt-ignore
  [
    'ticketNumber', 'status', 'isManagementService', 'startAt', 'endAt', 'totalHours', 'downMinutes', 'addressTimeZoneId',
    'customerTravelMinutes', 'truckerTravelMinutes', 'submittedTravelMinutes', 'excludeTravelMinutesFromTotalHours',
    'trucker', 'customer', 'driver', 'job', 'tenderJobScheduleShift', 'acceptedCustomerTenderJobScheduleShift',
    'invoices', 'timeCardCostCodeAllocation', 'timeCardApprovalAudit',
  ],
  {
    fileAttachments: hasMany('file-attachment'),
    serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity'),
  },
) {
  /** The plan's contractor, or else the one that the customer has by default. */
  get contractor(): ReportContractor | null {
    return this.job?.jobProductionPlan?.contractor ?? this.customer?.defaultContractor ?? null;
  }

  get endAtDate(): Date | null {
    return endAtDateOf(this);
  }

  calculateTotalMinutes(kind: 'customer' | 'trucker'): number | null {
    return calculateTotalMinutes(this, kind);
  }

  get customerTotalMinutes(): number | null {
    return this.calculateTotalMinutes('customer');
  }

  get truckerTotalMinutes(): number | null {
    return this.calculateTotalMinutes('trucker');
  }

  get truckerTotalHours(): number {
    return (this.truckerTotalMinutes ?? 0) / 60;
  }

  get isCustomerCostPluses() {
    return this.serviceTypeUnitOfMeasureQuantities.filter(({ isCustomerCostPlus }) => isCustomerCostPlus);
  }

  get isCustomerCostPlus(): boolean {
    return this.isCustomerCostPluses.length > 0;
  }

  get brokerInvoice(): ReportInvoice | undefined {
    return standingInvoices(this.invoices).find((invoice) => invoice instanceof ReportBrokerInvoice);
  }

  get truckerInvoice(): ReportInvoice | undefined {
    return standingInvoices(this.invoices).find((invoice) => invoice instanceof ReportTruckerInvoice);
  }

  *heldHours(): Flow<number> {
    let hours = 0;

    for (const line of yield* (this as ReportCard).load('serviceTypeUnitOfMeasureQuantities')) {
      const unit = yield* line.load('serviceTypeUnitOfMeasure');
      const measure = unit && (yield* unit.load('unitOfMeasure'));
      if (measure?.name === 'Held Hour') hours += line.quantity ?? 0;
    }

    return hours;
  }
}

export class ReportBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', [], {
  serviceType: belongsTo('service-type', { sync: true }),
  unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
}) {
  get isShortfall(): boolean {
    return this.serviceType?.isShortfall ?? false;
  }

  get isShortfallBrokerAmount(): boolean {
    return this.isShortfall && this.unitOfMeasure?.isBrokerAmount === true;
  }

  get isShortfallCustomerAmount(): boolean {
    return this.isShortfall && this.unitOfMeasure?.isCustomerAmount === true;
  }

  get isTransportationHour(): boolean {
    return this.serviceType?.isTransportation === true && this.unitOfMeasure?.isHour === true;
  }
}

export class ReportServiceType extends lightCopy(FOLDER, 'service-type', ['name', 'abbreviation']) {
  get isShortfall(): boolean {
    return this.name === 'Shortfall';
  }

  get isTransportation(): boolean {
    return this.name === 'Transportation';
  }
}

export class ReportUnit extends lightCopy(FOLDER, 'unit-of-measure', ['name', 'abbreviation']) {
  get isHour(): boolean {
    return this.name === 'Hour';
  }

  get isBrokerAmount(): boolean {
    return this.name === 'Broker Amount';
  }

  get isCustomerAmount(): boolean {
    return this.name === 'Customer Amount';
  }
}

export class ReportAttachment extends lightCopy(FOLDER, 'file-attachment', [
  'createdAt',
  'fileName',
  'objectKey',
]) {
  get fileExtension(): string | undefined {
    return getFileExtension(this.fileName);
  }

  get isImage(): boolean {
    return isImageFile(this.fileName);
  }

  get bestUrl(): string | undefined {
    return this.use(Masking).shown('image', getBestUrl(this.app, this.objectKey, this.isImage));
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ fileName: validates.presence() }));
  }
}

export class ReportInvoice extends lightCopy(FOLDER, 'invoice', ['status']) {}

export class ReportBrokerInvoice extends lightCopy(
  FOLDER,
  'broker-invoice',
  [],
  {},
  { extends: ReportInvoice },
) {}

export class ReportTruckerInvoice extends lightCopy(
  FOLDER,
  'trucker-invoice',
  [],
  {},
  { extends: ReportInvoice },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  'service-type-unit-of-measure-quantity': [
    'quantity',
    'quantityCustomer',
    'quantityBroker',
    'isCustomerCostPlus',
    'rateAmountCustomer',
    'rateStatusCustomer',
    'amountCustomer',
    'rateAmountBroker',
    'rateStatusBroker',
    'amountBroker',
    'serviceTypeUnitOfMeasure',
  ],
  'time-card-cost-code-allocation': ['details'],
  'time-card-approval-audit': ['timeCard', 'user'],
});
