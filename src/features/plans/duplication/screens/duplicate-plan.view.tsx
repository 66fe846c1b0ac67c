import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { DuplicationForm } from '../duplication-form';
import { DuplicatePlanRoute } from './duplicate-plan.route';

export const DuplicatePlanView = routeView(DuplicatePlanRoute, ({ route, screen, modelTask }) => {
  const { selectedTemplateId } = screen;

  return (
    <PageLayout title="Duplicate a Plan" icon="copy" width="narrow">
      <Loaded from={modelTask}>
        {(duplication) => (
          <DuplicationForm
            duplication={duplication}
            customerId={route.param('customer_id')}
            templateId={selectedTemplateId}
            onTemplateChange={(id) => (screen.selectedTemplateId = id)}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
