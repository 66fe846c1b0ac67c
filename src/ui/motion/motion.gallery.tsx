import { ContainerDimensions } from '@spare/layout/container-dimensions';
import { DynamicHeightWrapper } from '@spare/layout/dynamic-height-wrapper';
import { AnimatedValue } from '@spare/motion/animated-value';
import { DelayedRender } from '@spare/motion/delayed-render';
import { Disappearing } from '@spare/motion/disappearing';
import { useState } from 'react';
import { Badge } from '../badges/badge';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { SAMPLE_PLANS } from '../gallery/samples';
import { Specimen } from '../gallery/specimen';
import { List } from '../lists/list';
import { ListItem } from '../lists/list-item';
import { ScrollButton } from '../scrolling/scroll-button';
import { ScrollTo } from '../scrolling/scroll-to';
import { AnimateIn } from './animate-in';
import { AnimatedMoves } from './animated-moves';

export function ComingAndGoing() {
  const [isOn, setIsOn] = useState(true);

  return (
    <Specimen title="Coming and going">
      <Btn onClick={() => setIsOn(!isOn)}>{isOn ? 'Hide' : 'Show'}</Btn>
      <AnimatedValue rule="fade-to-top" value={isOn}>
        {isOn ? 'Shown' : 'Hidden'}
      </AnimatedValue>
      <AnimateIn isShowing={isOn}>
        <Badge>Fades in and out</Badge>
      </AnimateIn>
      {isOn && (
        <>
          <DelayedRender renderTimeout={1000}>
            <Badge>Comes after a second</Badge>
          </DelayedRender>
          <Disappearing duration={3000}>
            <Badge>Goes after three</Badge>
          </Disappearing>
        </>
      )}
    </Specimen>
  );
}

export function MovingRows() {
  const [plans, setPlans] = useState(SAMPLE_PLANS);

  return (
    <Specimen title="Rows that move" layout="bare">
      <BtnWell>
        <Btn onClick={() => setPlans(plans.toReversed())}>Reverse</Btn>
        <Btn onClick={() => setPlans(plans.length > 1 ? plans.slice(1) : SAMPLE_PLANS)}>Take one off</Btn>
      </BtnWell>
      <AnimatedMoves>
        <List>
          {plans.map(({ id, name }) => (
            <ListItem key={id} title={name} />
          ))}
        </List>
      </AnimatedMoves>
    </Specimen>
  );
}

export function SizesAndScrolling() {
  return (
    <Specimen title="Measuring and scrolling" layout="stack">
      <ContainerDimensions>
        {({ width, height }) => `A chart here may take ${width} by ${height} px.`}
      </ContainerDimensions>
      <DynamicHeightWrapper>{(height) => `The fixed bars leave a board ${height} px.`}</DynamicHeightWrapper>
      <ScrollTo target="h1" offset={-32} className="w-fit">
        Back to the title
      </ScrollTo>
      <ScrollButton />
    </Specimen>
  );
}
