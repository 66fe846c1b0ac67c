import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeCard } from '@records/time-cards/time-card';
import { DeleteBtn } from '@ui/buttons/delete-btn';

export function DeleteCardButton({
  timeCard,
  afterDestroy,
}: {
  timeCard: TimeCard;
  afterDestroy?: () => void;
}) {
  const flashMessages = useService(FlashMessages);
  const queryAll = useService(QueryAll);

  return (
    <DeleteBtn
      model={timeCard}
      label="Delete Time Card"
      recheck={(cards) =>
        recheck(queryAll, asShown(cards), {
          noun: 'time card',
          load: (ids) => queryAll.byIds('time-card', ids),
          whyNot: ({ canDelete, status }) => !canDelete && status,
        })
      }
      afterDestroy={() => {
        flashMessages.success('Time Card has been destroyed.');
        afterDestroy?.();
      }}
    />
  );
}
