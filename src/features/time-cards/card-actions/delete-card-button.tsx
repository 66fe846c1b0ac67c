import { useService } from '@core/services/use-service';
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

  return (
    <DeleteBtn
      model={timeCard}
      label="Delete Time Card"
      afterDestroy={() => {
        flashMessages.success('Time Card has been destroyed.');
        afterDestroy?.();
      }}
    />
  );
}
