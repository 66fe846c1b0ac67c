import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** The equipment that can be put on a plan. */
export class EquipmentLoader extends Service {
  /** The branch's own pieces and those of its customers. */
  readonly forBranch = recordLists(this, 'equipment-for-selection', (broker) => ({
    query: { filter: { broker, 'is-active': true }, include: 'equipment-classification,organization' },
    orderBy: (piece) => piece.nickname,
    refreshes: 'all',
  }));
}
