import { Service } from '@core/services/service';
import { type RecordList, recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';

interface Narrowing {
  businessUnitId?: Maybe<string>;
  /** Those who have left, in place of the active ones. */
  isInactive?: boolean;
}

/** The people whom a customer can put on its crews. */
export class LaborerLoader extends Service {
  private readonly lists = recordLists(this, 'laborer-for-selection', (scope) => {
    const [customerId, businessUnitId, isActive] = scope.split('/');

    return {
      query: {
        filter: {
          organization: `Customer|${customerId}`,
          'is-active': isActive === 'true',
          ...(businessUnitId && { 'business-unit': businessUnitId }),
        },
        include: 'labor-classification,user',
      },
      orderBy: (laborer) => laborer.nickname,
      refreshes: 'all',
    };
  });

  forCustomer(
    customerId: Maybe<string>,
    { businessUnitId, isInactive }: Narrowing = {},
  ): RecordList<'laborer-for-selection'> {
    return this.lists(customerId && [customerId, businessUnitId, !isInactive].join('/'));
  }
}
