import { useNavigate, useRoute } from '@core/router/use-route';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { CostIndexForm } from '../cost-index-form';
import { CostIndexRoute } from './cost-index.route';

export const EditCostIndexView = observer(function EditCostIndexView() {
  const route = useRoute(CostIndexRoute);
  const navigate = useNavigate();

  return (
    <RecordPage
      from={route.modelTask}
      title="Edit Cost Index"
      icon="trend-up"
      width="narrow"
      header={(index) => ({ subtitle: index.name })}
    >
      {(index) => (
        <CostIndexForm
          costIndex={index}
          onDone={() => navigate('~cost-indexes.show')}
          afterDestroy={() => navigate('~cost-indexes', { replace: true })}
        />
      )}
    </RecordPage>
  );
});
