import { belongsTo, day, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A measurable step toward an objective. It can have objectives beneath it. */
export class KeyResult extends record(
  'key-result',
  {
    title: string,
    titleSummaryExplicit: string,
    titleSummaryImplicit: string({ readOnly: true }),
    titleSummary: string({ readOnly: true }),
    status: string,
    startOn: day,
    endOn: day,
    /** The progress that somebody has entered, as a fraction: 1 means done. */
    completionPercentage: number,
    completionPercentageCalculated: number({ readOnly: true }),

    objective: belongsTo('objective', { inverse: 'keyResults' }),
    children: hasMany('objective'),
    owner: belongsTo('user'),
    customerSuccessResponsiblePerson: belongsTo('user', { inverse: 'customerSuccessResponsibleKeyResults' }),
  },
  { is: ['commentable'] },
) {
  get label(): string {
    return [this.titleSummary, this.title].join(' - ');
  }

  get hasChildren(): boolean {
    return this.children.length > 0;
  }

  get isResponsiblePersonCustomerSuccess(): boolean {
    return this.customerSuccessResponsiblePerson?.isCustomerSuccess ?? false;
  }
}
