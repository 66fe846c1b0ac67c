import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import type { UnitLink } from './billable-units';

const TITLE = 'Exclude From Time Card Invoices?';

interface Props extends Pick<ComponentProps<typeof BtnToggle>, 'size'> {
  link: UnitLink;
  title?: string;
}

export const ExcludeFromInvoicesToggle = observer(function ExcludeFromInvoicesToggle({
  link,
  size = 'xs',
  title = TITLE,
}: Props) {
  const toggleTask = useTask({ policy: 'drop' }, function* (): Flow {
    yield* saveValues(link, { excludeFromTimeCardInvoices: !link.excludeFromTimeCardInvoices });
  });

  return (
    <BtnToggle
      size={size}
      variant="ghost"
      icon="file-invoice-dollar"
      activeColor="blue"
      tooltip={TITLE}
      isActive={link.excludeFromTimeCardInvoices}
      isDisabled={toggleTask.isRunning}
      onClick={toggleTask.start}
    >
      {title}
    </BtnToggle>
  );
});
