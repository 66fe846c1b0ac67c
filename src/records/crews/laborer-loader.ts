import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { joinLoadables, type Loadable } from '@core/tasks/loadable';
import { type RecordList, recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';

interface Narrowing {
  businessUnitId?: Maybe<string>;
  /** Loads the laborers who have left, instead of the active ones. */
  isInactive?: boolean;
}

/** Loads the people who can be assigned to crews. */
export class LaborerLoader extends Service {
  private readonly lists = recordLists(this, 'laborer-for-selection', (scope) => {
    const [organization, businessUnitId, isActive] = scope.split('/');

    return {
      query: {
        filter: {
          organization,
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
    return this.lists(customerId && [`Customer|${customerId}`, businessUnitId, !isInactive].join('/'));
  }

  /** Loads the branch's own laborers, who may work for its customers. */
  forBranch(branchId: Maybe<string>): RecordList<'laborer-for-selection'> {
    return this.lists(branchId && `Broker|${branchId}//true`);
  }

  /** Loads everybody who can be on a customer's crews. */
  forCrewsOf(
    customerId: Maybe<string>,
    branchId: Maybe<string>,
  ): Loadable<readonly RecordOf<'laborer-for-selection'>[]> {
    return joinLoadables([this.forCustomer(customerId), this.forBranch(branchId)]);
  }
}
