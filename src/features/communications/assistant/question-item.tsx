import type { RecordOf } from '@core/store/record-types';
import { asNamed } from '@platform/translation/translated';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { QuestionInfo } from './question-info';

export const QuestionItem = observer(function QuestionItem({
  question,
  showAskedBy,
}: {
  question: RecordOf<'question'>;
  showAskedBy?: boolean;
}) {
  return (
    <ListItem
      link={{ to: 'browse.questions.show', params: { question_id: question.id } }}
      title={asNamed(question.content)}
      aside={showAskedBy && question.isTriaged && <Badge tone="green">Triaged</Badge>}
    >
      <QuestionInfo {...{ question, showAskedBy }} />
    </ListItem>
  );
});
