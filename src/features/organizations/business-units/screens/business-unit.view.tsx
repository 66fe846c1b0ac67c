import { routeView } from '@core/router/route-view';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { RecordPage } from '@ui/page/record-page';
import { BusinessUnitForm } from '../business-unit-form';
import { BusinessUnitRoute } from './business-unit.route';

export const BusinessUnitView = routeView(BusinessUnitRoute, ({ route, modelTask }) => (
  <RecordPage
    from={modelTask}
    title="Business Unit"
    icon="business-unit"
    width="narrow"
    header={(unit) => ({
      title: unit.companyName,
      actions: (
        <DeleteBtn model={unit} label="Delete" afterDestroy={() => route.replaceWith('~business-units')} />
      ),
    })}
  >
    {(unit) => <BusinessUnitForm businessUnit={unit} />}
  </RecordPage>
));
