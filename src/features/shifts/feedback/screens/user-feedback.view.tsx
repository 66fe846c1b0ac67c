import { useRoute } from '@core/router/use-route';
import { UserRoute } from '@session/perspectives/user-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { UserFeedbackList } from '../user-feedback-list';

export const UserFeedbackView = observer(function UserFeedbackView() {
  const { id, modelTask } = useRoute(UserRoute);

  return (
    <PageLayout title="Feedback" subtitle={modelTask.value?.name} icon="star">
      <UserFeedbackList userId={id} />
    </PageLayout>
  );
});
