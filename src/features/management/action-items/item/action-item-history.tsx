import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { changedFieldsOf, type VersionChange } from '@features/plans/activity/version-change';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

/** Shows the changes of an action item, the newest first. */
export const ActionItemHistory = observer(function ActionItemHistory({
  item,
}: {
  item: RecordOf<'action-item'>;
}) {
  const formatter = useService(DateTimeFormatter);
  const edits = ((item.meta.version_changes ?? []) as readonly VersionChange[]).filter(
    ({ event }) => event === 'update',
  );
  if (edits.length === 0) return null;

  return (
    <Card>
      <CardSection title="History" summary={edits.length}>
        <List aria-label="History" size="xs">
          {edits.toReversed().map((edit) => (
            <ListItem
              key={edit.id}
              subtitle={joinPresent([edit.user?.name, formatter.formatWhen(edit.at)], ' · ')}
            >
              {changedFieldsOf(edit, (at) => formatter.formatWhen(at)).map(({ label, after }) => (
                <p key={label} className="line-clamp-2 text-sm wrap-anywhere">
                  {label}: {after || 'cleared'}
                </p>
              ))}
            </ListItem>
          ))}
        </List>
      </CardSection>
    </Card>
  );
});
