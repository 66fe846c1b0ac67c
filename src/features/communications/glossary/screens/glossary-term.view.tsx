import { useNavigate, useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { SessionUser } from '@session/user/session-user';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { GlossaryTermDetails } from '../glossary-term-details';

export const GlossaryTermView = observer(function GlossaryTermView() {
  const store = useService(Store);
  const { isAdmin } = useService(SessionUser);
  const navigate = useNavigate();

  const loaded = useComputedTask(useParam('glossary_term_id'), (id) => store.find('glossary-term', id));

  return (
    <RecordPage
      from={loaded}
      title="Glossary Terms"
      icon="glossary-term"
      width="narrow"
      header={({ term }) => ({ title: term, subtitle: 'Glossary Terms' })}
    >
      {(term) => (
        <Card>
          <CardBody>
            <GlossaryTermDetails
              glossaryTerm={term}
              canEdit={isAdmin}
              afterDelete={() => navigate('about.glossary-terms', { replace: true })}
            />
          </CardBody>
        </Card>
      )}
    </RecordPage>
  );
});
