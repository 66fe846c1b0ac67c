import { Card, CardBody } from '@ui/cards/card';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';

const STEPS = {
  'In a browser': [
    'Click the icon to the left of the address at the top of the window.',
    'Set Location to Allow.',
    'Reload this page.',
  ],
  'On an iPhone': [
    'Open Settings, then Privacy & Security, then Location Services.',
    'Choose the Ovan app, or Safari Websites if you use the browser.',
    'Allow location access (Always, for the app) and turn on Precise Location.',
  ],
  'On an Android phone': [
    'Open Settings, then Apps, and choose the Ovan app or your browser.',
    'Open Permissions, then Location.',
    'Allow it (all the time, for the app) and turn on Use precise location.',
  ],
};

export const EnableLocationView = observer(function EnableLocationView() {
  return (
    <PageLayout
      title="Enable Location"
      subtitle="Check-ins and maps need to know where you are"
      icon="location-arrow"
      width="narrow"
    >
      {Object.entries(STEPS).map(([title, steps]) => (
        <Card key={title} title={title}>
          <CardBody>
            <ol className="list-decimal space-y-1.5 pl-5">
              {steps.map((step) => (
                <li key={step}>{step}</li>
              ))}
            </ol>
          </CardBody>
        </Card>
      ))}
    </PageLayout>
  );
});
