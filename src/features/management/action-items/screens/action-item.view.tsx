import { useRoute } from '@core/router/use-route';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { compact } from '@lib/values/presence';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { ActionItemActions } from '../item/action-item-actions';
import { ActionItemDetails } from '../item/action-item-details';
import { ActionItemHistory } from '../item/action-item-history';
import { LineItems } from '../item/line-items';
import { TeamMembers } from '../item/team-members';
import { ActionItemStatus } from '../lists/action-item-facts';
import { organizationName } from '../responsible-organization';
import { ActionItemRoute } from './action-item.route';

export const ActionItemView = observer(function ActionItemView() {
  return (
    <RecordPage
      from={useRoute(ActionItemRoute).modelTask}
      title="Action Item"
      icon="action-item"
      header={(item) => ({
        title: item.title || 'Untitled',
        subtitle: organizationName(item.responsibleOrganization),
        status: <ActionItemStatus item={item} />,
        actions: item.isEditable && <ActionItemActions item={item} />,
        aside: (
          <>
            <ActionItemDetails item={item} />
            <TeamMembers item={item} />
            <ActionItemHistory item={item} />
          </>
        ),
      })}
    >
      {(item) => (
        <>
          {item.description && (
            <Card title="Description">
              <CardBody>
                <Markdown text={item.description} keepLineBreaks />
              </CardBody>
            </Card>
          )}
          <LineItems item={item} />
          <CommentThread
            on={item}
            isCollapsed
            teamMemberNames={compact(item.teamMemberOptions.map(([, name]) => name))}
          />
          <FileAttachments of={item} />
        </>
      )}
    </RecordPage>
  );
});
