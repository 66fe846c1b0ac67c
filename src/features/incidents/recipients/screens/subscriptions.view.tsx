import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { SubscriptionDialog } from '../subscription-dialog';
import { SubscriptionsRoute } from './subscriptions.route';

export const SubscriptionsView = routeView(SubscriptionsRoute, ({ route, modelTask }) => {
  const [editing, setEditing] = useState<{ subscription?: RecordOf<'incident-subscription'> }>();

  return (
    <PageLayout
      title="Incident Subscriptions"
      subtitle="Who is told of new incidents"
      icon="bell"
      width="narrow"
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setEditing({})}>
          New Subscription
        </Btn>
      }
    >
      <LoadedList
        aria-label="Subscriptions"
        from={modelTask}
        items={route.subscriptions}
        empty={{
          icon: 'bell',
          title: 'No subscriptions yet',
          description: 'Subscribe somebody to all incidents, or to those of one kind.',
        }}
      >
        {(subscription) => (
          <ListItem
            title={subscription.user?.name ?? 'Unnamed'}
            subtitle={subscription.kind ? formatKey(subscription.kind) : 'All kinds'}
            onClick={() => setEditing({ subscription })}
            actions={<DeleteBtn model={subscription} size="sm" />}
          />
        )}
      </LoadedList>

      {editing && (
        <SubscriptionDialog
          {...editing}
          organization={route.organization}
          build={route.build}
          onClose={() => setEditing(undefined)}
        />
      )}
    </PageLayout>
  );
});
