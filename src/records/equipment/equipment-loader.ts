import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** The equipment that can be put on a plan. */
export class EquipmentLoader extends Service {
  /** The branch's own pieces and those of its customers. */
  readonly forBranch = this.listsBy((broker) => ({ broker }));

  /** The pieces of one owner, such as "Customer|1" or "Broker|1". */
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
