import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { MaterialSiteOptions } from '@records/option-lists/material-site-options';
import type { MaterialSite } from '@records/sites/material-site';
import { followUp } from '@ui/forms/follow-up';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { TypeChoices } from '../type-choices';
import { EditSiteRoute } from './edit-site.route';

export const EditSiteTypesView = routeView(EditSiteRoute, ({ modelTask }) => (
  <PageLayout title="Edit Material Types" icon="material-type" width="narrow">
    <Loaded from={modelTask}>{(site) => <SiteTypesForm site={site} />}</Loaded>
  </PageLayout>
));

const SiteTypesForm = observer(function SiteTypesForm({ site }: { site: MaterialSite }) {
  const navigate = useNavigate();
  const siteOptions = useService(MaterialSiteOptions);
  const leave = () => navigate('~material-sites.show.material-types');

  const form = useForm({
    model: site,
    *submit() {
      yield* site.save();
      yield* followUp(site, () => siteOptions.findRecord(site.id));
    },
    afterSubmit: leave,
  });

  return (
    <Form form={form} submitLabel="Save" onCancel={leave}>
      <FormSection>
        <TypeChoices
          site={site}
          offersGeneric={!site.materialSupplier?.planRequiresSupplierSpecificMaterialTypes}
        />
      </FormSection>
    </Form>
  );
});
