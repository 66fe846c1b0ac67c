import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** Lists the machines that can be assigned to a plan. */
export class EquipmentLoader extends Service {
  /** Lists the machines of a branch and of its customers. */
  readonly forBranch = this.listsBy((broker) => ({ broker }));

  /** Lists the machines of one owner, such as "Customer|1" or "Broker|1". */
  readonly forOwner = this.listsBy((organization) => ({ organization }));

  private listsBy(filterOf: (scope: string) => Record<string, string>) {
    return recordLists(this, 'equipment-for-selection', (scope) => ({
      query: {
        filter: { ...filterOf(scope), 'is-active': true },
        include: 'equipment-classification,organization',
      },
      orderBy: (piece) => piece.nickname,
      refreshes: 'all',
    }));
  }
}
