import type { RecordOf } from '@core/store/record-types';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { formatDay } from '@lib/dates/format-in-zone';
import { Card } from '@ui/cards/card';
import { CardsContainer } from '@ui/cards/cards-container';
import { Dialog } from '@ui/overlays/dialog';
import { PlanRecap } from './plan-recap';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  onClose: () => void;
}

/** Shows a plan's recap and its comments. */
export function RecapDialog({ plan, onClose }: Props) {
  return (
    <Dialog
      title={plan.formattedJobName}
      description={formatDay(plan.startOn, 'dddd, MMM D')}
      placement="side"
      onClose={onClose}
    >
      <CardsContainer>
        <Card title="Recap" icon="newspaper">
          <PlanRecap planId={plan.id} />
        </Card>
        <CommentThread on={plan} offersRecap />
      </CardsContainer>
    </Dialog>
  );
}
