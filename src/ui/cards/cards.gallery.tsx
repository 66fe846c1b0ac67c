import { CardSeparator } from '@spare/cards/cards-container';
import { StatusLabel } from '@spare/status/status-label';
import { useState } from 'react';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { Specimen } from '../gallery/specimen';
import { StatusBadge } from '../status/status-badge';
import { StatusChangeDisplay } from '../status/status-change-display';
import { Description, DescriptionList } from '../text/description-list';
import { Card, CardBody, CardSubheading } from './card';
import { CardAddressRow } from './card-address-row';
import { CardRow } from './card-row';
import { CardSection } from './card-section';
import { CardsContainer } from './cards-container';
import { FoldButton } from './fold-button';

const NOW = new Date();

export function CardsGallery() {
  const [isOpen, setOpen] = useState(false);

  return (
    <Specimen title="Cards" layout="bare">
      <CardsContainer>
        <Card
          title="Time card"
          subtitle="Marcus Oyelaran · Truck 218"
          icon="time-card"
          actions={<StatusBadge status="submitted" />}
        >
          <CardRow label="Start" actions={<Btn icon="edit" aria-label="Edit start" />}>
            6:30 AM
          </CardRow>
          <CardRow label="End" isLoading />
          <CardSubheading title="Quantities" />
          <CardRow label="Tons" textAlign="right">
            184.20
          </CardRow>
          <CardRow label="Down minutes" textAlign="right">
            {0}
          </CardRow>
          <BtnWell chrome="footer" align="end">
            <Btn>Reject</Btn>
            <Btn variant="primary">Approve</Btn>
          </BtnWell>
        </Card>

        <Card title="Plan" openSections="planning_section">
          <CardSection title="Planning">
            <CardRow label="Planner">Dana Whitlock</CardRow>
            <CardRow label="Instructions" format="stacked">
              Enter from the north gate and stage along the frontage road.
            </CardRow>
          </CardSection>
          <CardSection title="Materials" summary="1,240 tons">
            <CardRow label="Surface">1,240 tons</CardRow>
          </CardSection>
          <CardSection title="Equipment Requirements" summary="2 unassigned" tone="orange">
            <CardRow label="Paver" valueIfBlank="Unassigned" />
          </CardSection>
        </Card>

        <CardSeparator>Tomorrow</CardSeparator>

        <Card>
          <StatusLabel status="accepted" />
          <CardBody>
            <DescriptionList>
              <Description label="Starts">7:00 AM</Description>
              <Description label="Trailer">End dump 44</Description>
              <Description label="Foreman">{null}</Description>
            </DescriptionList>
          </CardBody>
        </Card>

        <Card title="Loading" isLoading />

        <Card
          title="Folded"
          subtitle="A press anywhere in the header opens it"
          actions={<FoldButton label="Folded" isOpen={isOpen} onClick={() => setOpen(!isOpen)} />}
        >
          {isOpen && <CardBody>Its content</CardBody>}
        </Card>

        <Card title="Job site">
          <CardAddressRow latitude={41.76} longitude={-88.32}>
            4100 Frontage Road, Fairmont
          </CardAddressRow>
        </Card>

        <Card title="History">
          <CardBody>
            <StatusChangeDisplay
              statusChange={{
                status: 'rejected',
                changedAt: NOW,
                changedBy: { name: 'Dana Whitlock' },
                comment: 'Ticket 88412 is missing.',
                isNotable: true,
              }}
            />
          </CardBody>
          <CardBody>
            <StatusChangeDisplay
              statusChange={{
                status: 'submitted',
                changedAt: NOW,
                comment: 'Submitted automatically as scheduled',
              }}
            />
          </CardBody>
        </Card>
      </CardsContainer>
    </Specimen>
  );
}
