import { useNavigate, useRoute } from '@core/router/use-route';
import { TimeChangeForm } from '@features/time-cards/card-actions/time-change-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { TimeCardRoute } from './time-card.route';

export const NewTimeChangeView = observer(function NewTimeChangeView() {
  const { modelTask } = useRoute(TimeCardRoute);
  const navigate = useNavigate();
  const toCard = () => navigate('~time-cards.show');

  return (
    <PageLayout title="Time Change" icon="clock" width="narrow">
      <Loaded from={modelTask}>
        {(timeCard) => <TimeChangeForm timeCard={timeCard} afterSave={toCard} onCancel={toCard} />}
      </Loaded>
    </PageLayout>
  );
});
