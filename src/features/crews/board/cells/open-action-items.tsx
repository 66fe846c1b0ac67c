import type { RecordOf } from '@core/store/record-types';
import { countOf } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** A project's open action items. */
export const OpenActionItems = observer(function OpenActionItems(props: {
  items: readonly RecordOf<'crew-assignment-only.action-item'>[];
}) {
  const open = props.items.filter(({ isOpen }) => isOpen);
  if (open.length === 0) return null;

  return (
    <span title={open.map(({ title }) => title).join('\n')}>
      <Badge size="xs" tone={open.some(({ isOverdue }) => isOverdue) ? 'red' : undefined}>
        {countOf(open.length, 'action item')}
      </Badge>
    </span>
  );
});
