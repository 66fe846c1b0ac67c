import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { QuestionView } from '../question-view';
import { QuestionRoute } from './question.route';

export const QuestionPageView = routeView(QuestionRoute, ({ route }) => (
  <PageLayout title="Question" icon="question-circle" width="narrow">
    <QuestionView
      questionId={route.param('question_id')}
      afterDestroy={() => route.replaceWith('browse.questions')}
    />
  </PageLayout>
));
