import { routeView } from '@core/router/route-view';
import { Store } from '@data/store/store';
import { RelatedPanels } from '@features/communications/related/related-panels';
import { Translated } from '@platform/translation/translated';
import { PageLayout } from '@ui/page/page-layout';
import { QuestionView } from '../question-view';
import { QuestionRoute } from './question.route';

export const QuestionPageView = routeView(QuestionRoute, ({ route }) => {
  const id = route.param('question_id');

  return (
    <Translated>
      <PageLayout
        title="Question"
        icon="question-circle"
        aside={<RelatedPanels texts={[route.use(Store).peek('question', id)?.content]} />}
      >
        <QuestionView questionId={id} afterDestroy={() => route.replaceWith('browse.questions')} />
      </PageLayout>
    </Translated>
  );
});
