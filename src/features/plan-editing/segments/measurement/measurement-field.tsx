import { formatQuantity } from '@lib/numbers/format-quantity';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { INCHES_PER_FOOT } from './measured-production';
import { MeasurementDialog } from './measurement-dialog';
import type { Measurement, MeasurementSource } from './measurement-form';

interface Props extends MeasurementSource {
  onChange: (measurement: Measurement | null) => void;
}

/** Shows a segment's measurement in one line, or a button to add one. */
export const MeasurementField = observer(function MeasurementField({ onChange, ...source }: Props) {
  const { measurement } = source;
  const [isEditing, setIsEditing] = useState(false);

  return (
    <>
      {measurement ? (
        <List aria-label="Production measurement" size="xs">
          <ListItem
            icon="calculator"
            title={describe(measurement)}
            subtitle={measurement.note}
            onClick={() => setIsEditing(true)}
            actions={
              <Btn
                variant="ghost"
                icon="times"
                aria-label="Remove the measurement"
                onClick={() => onChange(null)}
              />
            }
          />
        </List>
      ) : (
        <Btn size="sm" icon="calculator" onClick={() => setIsEditing(true)}>
          Calculate from Measurements
        </Btn>
      )}

      {isEditing && <MeasurementDialog {...source} onApply={onChange} onClose={() => setIsEditing(false)} />}
    </>
  );
});

function describe({
  widthInches,
  widthDisplayUnitOfMeasure,
  depthInches,
  lengthFeet,
  passCount,
}: Measurement) {
  const width =
    widthDisplayUnitOfMeasure === 'inches'
      ? `${formatQuantity(widthInches)} in`
      : `${formatQuantity(widthInches && widthInches / INCHES_PER_FOOT)} ft`;

  return `${width} wide, ${formatQuantity(depthInches)} in deep, ${countOf(passCount ?? 1, 'pass')} of ${formatQuantity(lengthFeet)} ft`;
}
