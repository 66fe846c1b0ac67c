import { routeView } from '@core/router/route-view';
import { AskForm } from '@features/communications/assistant/ask-form';
import { QuestionItem } from '@features/communications/assistant/question-item';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { QuestionsRoute } from './questions.route';

export const QuestionsView = routeView(QuestionsRoute, ({ route, screen, modelTask }) => (
  <PageLayout title="Questions" icon="question-circle" toolbar={<ListFilters screen={screen} />}>
    <AskForm
      afterSave={({ id }) => route.transitionTo('browse.questions.show', { params: { question_id: id } })}
    />
    <LoadedList
      aria-label="Questions"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'question-circle',
        title: 'No questions yet',
        description: 'Ask Brivo how something works. Your questions and their answers are kept here.',
      })}
    >
      {(question) => <QuestionItem question={question} showAskedBy />}
    </LoadedList>
  </PageLayout>
));
