import { belongsTo, hasMany } from '@core/store/fields';
import { Masking } from '@data/masking/masking';
import { lightCopies, lightCopy } from '@data/records/record';
import { getBestUrl } from '@records/attachments/best-url';
import { getFileExtension, isImageFile, withoutFileExtension } from '@records/attachments/file-names';

const FORMS = 'material-transaction.forms';

/** This field is only sent, and never loaded. */
const WAIVER = 'skipMaterialTransactionShiftSkewValidation';

export class FormTicket extends lightCopy(
  FORMS,
  'material-transaction',
  [
    'transactionAt',
    'timeZoneId',
    'ticketNumber',
    'status',
    'isVoided',
    'grossWeightLbs',
    'tareWeightLbs',
    'netWeightLbs',
    'maxGvmWeightLbs',
    'materialType',
    'trip',
    'tenderJobScheduleShift',
    'materialUnitOfMeasureQuantities',
    WAIVER,
  ],
  { fileAttachments: hasMany('file-attachment', { inverse: 'attachedTo' }), source: belongsTo('user') },
  { ignoreFields: [WAIVER, 'source'] },
) {}

export class FormQuantity extends lightCopy(
  FORMS,
  'material-unit-of-measure-quantity',
  ['quantity', 'unitOfMeasure'],
  { materialTransaction: belongsTo('material-transaction') },
  { ignoreFields: ['materialTransaction'] },
) {}

export class FormPhoto extends lightCopy(FORMS, 'file-attachment', ['objectKey', 'fileName'], {
  attachedTo: belongsTo('material-transaction', { inverse: 'fileAttachments' }),
}) {
  get bestUrl(): string | undefined {
    return this.use(Masking).shown('image', getBestUrl(this.app, this.objectKey, true));
  }

  get fileExtension(): string | undefined {
    return getFileExtension(this.fileName);
  }

  get fileNameWithoutExtension(): string | undefined {
    return withoutFileExtension(this.fileName);
  }

  get isImage(): boolean {
    return isImageFile(this.fileName);
  }
}

export class FormTrip extends lightCopy(
  FORMS,
  'trip',
  ['tenderJobScheduleShift', WAIVER],
  { origin: belongsTo('site', { polymorphic: true }), destination: belongsTo('site', { polymorphic: true }) },
  { ignoreFields: [WAIVER] },
) {}

export class FormFieldScope extends lightCopy(FORMS, 'material-transaction-field-scope', [
  'sourceNotes',
  'tenderJobScheduleShifts',
  'origins',
  'destinations',
  'materialTypes',
]) {}

export class FormShift extends lightCopy(FORMS, 'tender-job-schedule-shift', [
  'startAt',
  'timeZoneId',
  'tenderType',
  'materialTransactionTonsMax',
  'sellerOperationsContact',
  'trailer',
  'tractor',
  'acceptedTrucker',
  'acceptedBrokerTenderJobScheduleShift',
  'jobScheduleShift',
]) {}

export class FormJobShift extends lightCopy(FORMS, 'job-schedule-shift', ['job', 'jobSite'], {
  startSite: belongsTo('site', { polymorphic: true }),
}) {
  get isStartSiteMaterialSite(): boolean {
    return this.startSite?.isMaterialSite ?? false;
  }
}

export class FormPlan extends lightCopy(FORMS, 'job-production-plan', [
  'jobName',
  'jobNumber',
  'defaultMaterialTransactionTonsMax',
  'tonsPerCycle',
  'jobProductionPlanMaterialSites',
  'jobProductionPlanMaterialTypes',
]) {}

export class FormPlanSite extends lightCopy(FORMS, 'job-production-plan-material-site', [
  'materialSite',
  'defaultTicketMaker',
  'userTicketMakerMaterialTypeIds',
]) {
  get isDefaultTicketMakerMaterialSite(): boolean {
    return this.defaultTicketMaker === 'material_site';
  }

  get isDefaultTicketMakerUser(): boolean {
    return this.defaultTicketMaker === 'user';
  }

  /** Whether drivers make this material's tickets here. Then there is no paper ticket to photograph. */
  isUserTicketMakerFor(materialTypeId: string): boolean {
    return (
      this.isDefaultTicketMakerUser ||
      (this.userTicketMakerMaterialTypeIds ?? []).map(String).includes(materialTypeId)
    );
  }
}

export class FormPlanMaterial extends lightCopy(FORMS, 'job-production-plan-material-type', [
  'materialSite',
  'materialType',
]) {}

export class FormSite extends lightCopy(
  FORMS,
  'site',
  ['name', 'addressLatitude', 'addressLongitude'],
  {},
  {
    abstract: true,
    polymorphicTypes: ['material-transaction.forms.job-site', 'material-transaction.forms.material-site'],
  },
) {
  get isMaterialSite(): boolean {
    return this.recordSchema.resource === 'material-site';
  }
}

export class FormJobSite extends lightCopy(FORMS, 'job-site', [], {}, { extends: FormSite }) {}

export class FormParkingSite extends lightCopy(FORMS, 'parking-site', ['name'], {}, { extends: FormSite }) {}

export class FormMaterialSite extends lightCopy(
  FORMS,
  'material-site',
  ['supplyMaterialTypes', 'dumpMaterialTypes'],
  {},
  { extends: FormSite },
) {}

export class FormMaterial extends lightCopy(FORMS, 'material-type', [
  'displayName',
  'baseQualifiedName',
  'parentQualifiedName',
  'fullyQualifiedName',
]) {}

export const PlainCopies = lightCopies(FORMS, {
  job: ['jobProductionPlan', 'materialTypes'],
  'unit-of-measure': ['name'],
  user: ['name'],
  tractor: ['plateNumber', 'number'],
  trailer: ['number'],
  trucker: ['companyName'],
});
