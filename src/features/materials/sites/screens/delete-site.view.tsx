import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { MaterialSiteRoute } from '../material-site.route';
import { PlansLeftBehind } from '../plans-left-behind';

export const DeleteSiteView = observer(function DeleteSiteView() {
  return (
    <DeletePage
      from={useRoute(MaterialSiteRoute).modelTask}
      kind="Material Site"
      nameOf={(site) => site.name}
      warningFor={(site) => <PlansLeftBehind at={[site]} title="Coming plans still go here" />}
      cancelTo="~material-sites.show"
      doneTo="~material-sites"
    />
  );
});
