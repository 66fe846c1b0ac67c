import { useRoute } from '@core/router/use-route';
import { ADMIN } from '@session/navigation/perspectives';
import { observer } from 'mobx-react-lite';
import { GlossaryList } from '../glossary-list';

export const GlossaryView = observer(function GlossaryView() {
  const isInAdminArea = useRoute().routeName.startsWith(ADMIN);

  return <GlossaryList allowEditing subtitle={isInAdminArea ? 'Admin' : 'Info'} />;
});
