import { routeView } from '@core/router/route-view';
import { Store } from '@data/store/store';
import { RelatedPanels } from '@features/communications/related/related-panels';
import { PageLayout } from '@ui/page/page-layout';
import { QuestionView } from '../question-view';
import { QuestionRoute } from './question.route';

export const QuestionPageView = routeView(QuestionRoute, ({ route }) => {
  const id = route.param('question_id');

  return (
    <PageLayout
      title="Question"
      icon="question-circle"
      aside={<RelatedPanels texts={[route.use(Store).peek('question', id)?.content]} />}
    >
      <QuestionView questionId={id} afterDestroy={() => route.replaceWith('browse.questions')} />
    </PageLayout>
  );
});
