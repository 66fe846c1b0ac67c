import { sleep } from '@core/tasks/waits';
import { PrintButton } from '@spare/buttons/print-button';
import { useState } from 'react';
import { OTHER_SCREEN } from '../gallery/samples';
import { Specimen } from '../gallery/specimen';
import { Btn } from './btn';
import { BtnGrp } from './btn-grp';
import { BtnHref } from './btn-href';
import { BtnLinkTo } from './btn-link-to';
import { BtnToggle } from './btn-toggle';
import { BtnWell } from './btn-well';
import { ClickTaskButton } from './click-task-button';
import { DeleteBtn } from './delete-btn';
import { PrintWhenReadyButton } from './print-when-ready-button';

const PERIODS = ['Day', 'Week', 'Month'].map((label) => ({ value: label.toLowerCase(), label }));

export function ButtonsGallery() {
  const [isCertified, setIsCertified] = useState(true);
  const [period, setPeriod] = useState('week');
  const [periods, setPeriods] = useState(['day', 'month']);
  const [isPrinting, setIsPrinting] = useState(false);

  return (
    <>
      <Specimen title="Variants">
        <Btn variant="primary" icon="plus">
          New Plan
        </Btn>
        <Btn icon="copy">Duplicate</Btn>
        <Btn variant="ghost">Cancel</Btn>
        <Btn variant="danger">Scrap</Btn>
        <Btn tone="green" icon="check">
          Approve
        </Btn>
        <Btn icon="edit" aria-label="Edit" />
        <Btn variant="primary" isPending>
          Saving
        </Btn>
        <Btn isDisabled>Disabled</Btn>
      </Specimen>

      <Specimen title="Sizes">
        {(['xs', 'sm', 'base', 'lg'] as const).map((size) => (
          <Btn key={size} size={size} icon="truck">
            Dispatch
          </Btn>
        ))}
      </Specimen>

      <Specimen title="Toggles and groups">
        <BtnToggle
          isActive={isCertified}
          icon="stamp"
          activeColor="green"
          activeTitle="Certified"
          onClick={() => setIsCertified(!isCertified)}
        >
          Certify?
        </BtnToggle>
        <BtnGrp aria-label="Period" options={PERIODS} selected={period} onSelect={setPeriod} />
        <BtnGrp
          aria-label="Periods"
          size="sm"
          multipleChoice
          options={PERIODS}
          selected={periods}
          onSelect={setPeriods}
        />
      </Specimen>

      <Specimen title="Working, asking and leading">
        <ClickTaskButton onClick={() => sleep(1000)}>Recalculate</ClickTaskButton>
        <ClickTaskButton isCancellable onClick={() => sleep(1000)}>
          Send after a countdown
        </ClickTaskButton>
        <BtnLinkTo {...OTHER_SCREEN} iconEnd="arrow-right">
          Material types
        </BtnLinkTo>
        <BtnHref href="tel:5550100" icon="phone">
          Call
        </BtnHref>
        <DeleteBtn model={null} label="Delete" size="base" />
      </Specimen>

      <Specimen title="Printing at once, and once a screen is ready">
        <PrintButton />
        <PrintWhenReadyButton
          isPrintingRequested={isPrinting}
          isReadyToPrint={isPrinting}
          onPrintRequested={() => setIsPrinting(true)}
          cancelPrintMode={() => setIsPrinting(false)}
        />
      </Specimen>

      <Specimen title="Bar" layout="bare">
        <BtnWell chrome="inset" size="sm">
          <Btn icon="paper-plane">Offer</Btn>
          <Btn icon="exchange">Reassign</Btn>
        </BtnWell>
        <BtnWell isOneLineOnPhone>
          {['Customer', 'Trucker', 'Material Site', 'Job', 'Driver'].map((name) => (
            <Btn key={name}>Group by {name}</Btn>
          ))}
        </BtnWell>
      </Specimen>
    </>
  );
}
