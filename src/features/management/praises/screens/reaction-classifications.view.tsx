import { useService } from '@core/services/use-service';
import { emojiByName } from '@lib/markup/emoji';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { ReactionClassificationsLoader } from '../reaction-classifications-loader';

export const ReactionClassificationsView = observer(function ReactionClassificationsView() {
  return (
    <PageLayout
      title="Reaction Classifications"
      subtitle="The faces with which people answer a praise"
      icon="face-smile"
      width="narrow"
    >
      <LoadedList
        from={useService(ReactionClassificationsLoader).all}
        empty={{ icon: 'face-smile', title: 'No reactions' }}
      >
        {({ label }) => <ListItem title={`${emojiByName(label)} - :${label ?? ''}:`} />}
      </LoadedList>
    </PageLayout>
  );
});
