import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { BarChart } from '@ui/charts/bar-chart';
import { FormGrid } from '@ui/forms/form-section';
import { FoldsOnPhone } from '@ui/layout/folds-on-phone';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useDriverDays } from './driver-days';
import { type CostBand, costBandsOf, latentCapacity, usualBand } from './latent-capacity';

const DOLLARS = { type: 'currency|0' } as const;
const dollars = (value: number) => formatNumber(value, DOLLARS);

interface Props {
  brokerId: string;
  /** The years to choose from, newest first. */
  years: readonly Option<number>[];
  /** The kinds of trailer to choose from. The one with the most driver days comes first. */
  trailerClassifications: readonly Option<string>[];
  /** The cost bands of all years and trailers, lowest first. */
  bands: readonly CostBand[];
  /** The trucker's id. If it is blank, all truckers count. */
  truckerId: string;
  onTruckerChange: (id: string | null) => void;
}

/** Estimates how much more the trucks could have worked, if each of their days had been a normal full day. */
export const CapacityCard = observer(function CapacityCard(props: Props) {
  const { brokerId, years, trailerClassifications, bands, truckerId, onTruckerChange } = props;
  const [year, setYear] = useState(years[0]?.value ?? 0);
  const [trailerClassificationId, setTrailerClassificationId] = useState(
    trailerClassifications[0]?.value ?? '',
  );
  const [bandStart, setBandStart] = useState(bands[0]?.band ?? 0);
  const [bandEnd, setBandEnd] = useState(usualBand(bands) ?? 0);

  const { current: summary } = useDriverDays(brokerId, ['time_card_cost_band_50'], {
    year,
    trailer_classification: trailerClassificationId,
    ...(truckerId && { trucker: truckerId }),
  });
  const trailer = trailerClassifications.find(({ value }) => value === trailerClassificationId);
  const bandOptions = bands.map(({ band }) => ({ value: band, label: dollars(band) }));

  return (
    <Card
      title="Latent Capacity"
      subtitle="How much more the same driver days would have cost, had each come up to the end band"
    >
      <CardBody>
        <FoldsOnPhone
          label={joinPresent(
            [year, trailer?.label, `${dollars(bandStart)} to ${dollars(bandEnd)}`, truckerId && 'Trucker'],
            ' · ',
          )}
        >
          <FormGrid>
            <Select label="Year" options={years} value={year} onChange={setYear} />
            <Select
              label="Trailer"
              options={trailerClassifications}
              value={trailerClassificationId}
              onChange={setTrailerClassificationId}
            />
            <Select label="Start band" options={bandOptions} value={bandStart} onChange={setBandStart} />
            <Select label="End band" options={bandOptions} value={bandEnd} onChange={setBandEnd} />
            <TruckerPicker
              label="Trucker"
              blankLabel="All truckers"
              value={truckerId || null}
              onChange={onTruckerChange}
              isClearable
              searchesServer
              searchPause={600}
            />
          </FormGrid>
        </FoldsOnPhone>
      </CardBody>
      <Loaded from={summary}>
        {({ rows }) => {
          const shown = costBandsOf(rows);
          const capacity = latentCapacity(shown, bandStart, bandEnd);

          return (
            <>
              <CardCells>
                <CardCell label="Latent Capacity">{capacity && dollars(capacity.total)}</CardCell>
                <CardCell label="Share of the Cost">
                  {capacity && formatNumber(capacity.share, { format: '0.0%' })}
                </CardCell>
                <CardCell label="Worth of Driver Days">
                  {capacity && formatNumber(capacity.driverDays, { precision: 1 })}
                </CardCell>
              </CardCells>
              {shown.length > 1 && (
                <CardBody>
                  <BarChart
                    items={shown}
                    nameOf={({ band }) => dollars(band)}
                    xLabel="Time card cost"
                    yLabel="driver days"
                    series={[
                      {
                        label: 'Driver Days',
                        color: 'grey-light',
                        colorOf: ({ band }) => (band >= bandStart && band < bandEnd ? 'blue' : 'grey-light'),
                        value: ({ days }) => days,
                      },
                    ]}
                  />
                </CardBody>
              )}
            </>
          );
        }}
      </Loaded>
    </Card>
  );
});
