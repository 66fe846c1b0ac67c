import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { BaseTypePicker } from '../base-type-picker';

class OrdersScreen extends filteredScreen(
  namedAsWritten({
    validOnMin: filters.dayRange({ label: 'Valid on', end: 'validOnMax', sentAs: 'valid-on-min' }),
    validOnMax: filters.day({ sentAs: 'valid-on-max' }),
    selectedStatus: filters.choice({
      label: 'Status',
      default: 'open',
      options: ['open', 'editing', 'approved'],
      sentAs: 'status',
      toServer: (status) => (status === 'open' ? 'editing,approved' : status),
    }),
    selectedBaseMaterialTypeId: {
      label: 'Base material',
      sentAs: 'base-material-type',
      input: (props: FilterInputProps) => <BaseTypePicker {...props} />,
    },
    selectedMaterialSiteId: recordFilters.materialSite({ label: 'Material site', sentAs: 'material-site' }),
  }),
) {}

export class OrdersRoute extends Route {
  override screen = this.screenState(OrdersScreen);

  override modelTask = pagedModelTask(this, 'material-purchase-order', () => ({
    filter: { broker: this.param('branch_id'), customer: this.params.customer_id, ...this.screen.filter },
    include: 'material-supplier,material-site,material-type,unit-of-measure,customer,releases',
    sort: '-created-at',
  }));
}
