import { routeView } from '@core/router/route-view';
import { Translated } from '@platform/translation/translated';
import { PageLayout } from '@ui/page/page-layout';
import { AskForm } from '../ask-form';
import { HeyBrivoRoute } from './hey-brivo.route';

export const HeyBrivoView = routeView(HeyBrivoRoute, ({ route, screen }) => (
  <Translated>
    <PageLayout title="Hey Brivo" icon="question-circle" width="narrow">
      <AskForm
        key={screen.content}
        takesFocus
        content={screen.content}
        afterSave={({ id }) => route.transitionTo('browse.questions.show', { params: { question_id: id } })}
      />
    </PageLayout>
  </Translated>
));
