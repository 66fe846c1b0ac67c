import { minutesOf, type Sample, type Stretch, type TimeRange } from '@features/driver-movement/tracks/track';
import { type ColorName, paletteColor } from '@lib/colors/palette';
import { joinPresent } from '@lib/text/join';
import { Line } from '@ui/charts/marks';
import { observer } from 'mobx-react-lite';
import { type Frame, spanOf } from '../frame';
import type { MovementChartState } from '../movement-chart-state';
import { asButton, Bar } from './bar';

export const TRACK_COLORS = {
  track: 'blue',
  jobSite: 'green',
  materialSite: 'purple',
  stopped: 'orange',
  driving: 'grey',
  incident: 'red',
} satisfies Record<string, ColorName>;

export interface LayerProps {
  chart: MovementChartState;
  frame: Frame;
}

export interface SelectableLayerProps extends LayerProps {
  /** Called when the user clicks something that has a range of time. */
  onSelect: MovementChartState['select'];
}

function colorOf({ is_driving, model_name }: Stretch): ColorName {
  if (is_driving) return TRACK_COLORS.driving;
  if (model_name === 'JobSite') return TRACK_COLORS.jobSite;

  return model_name === 'MaterialSite' ? TRACK_COLORS.materialSite : TRACK_COLORS.stopped;
}

/** Returns "Driving", "Stopped", or the site: "At Elmhurst Plant". */
export function describeStretch(stretch: Stretch, chart: MovementChartState): string {
  if (stretch.is_driving) return 'Driving';

  const sites = [chart.jobSite, ...chart.distantSites.map(({ site }) => site)];
  const isPlant = stretch.model_name === 'MaterialSite';
  const site = sites.find((each) => each?.id === String(stretch.site_id) && each.isMaterialSite === isPlant);

  return site?.name && (isPlant || stretch.model_name === 'JobSite') ? `At ${site.name}` : 'Stopped';
}

/** Draws the truck's distance as a line, with its stays near the sites. The line is dashed where positions are missing. */
export const TrackLayer = observer(function TrackLayer({ chart, frame }: LayerProps) {
  const { xScale, yScale } = frame;
  const { fragments } = chart.track;
  const pointsOf = (samples: readonly (Sample | undefined)[]) =>
    samples.flatMap((sample) => (sample ? { x: sample.at, y: sample.miles } : []));

  const drawStay = (range: TimeRange, miles: number, color: ColorName, key: number) => (
    <rect
      key={key}
      {...spanOf(frame, range)}
      y={yScale(miles) - 4}
      height={8}
      rx={4}
      fill={paletteColor(color)}
      opacity={0.45}
    />
  );

  return (
    <g className="pointer-events-none">
      {chart.distantSites.map(({ site, miles }) => (
        <g key={site.clientId} transform={`translate(0 ${yScale(miles)})`}>
          <line
            x2={frame.plot.width}
            strokeDasharray="2 4"
            stroke={paletteColor(TRACK_COLORS.materialSite)}
          />
          <text x={4} y={-11} className="fill-ink-muted">
            {site.name}
          </text>
        </g>
      ))}

      {chart.shiftMovement &&
        chart.jobSiteProximityFragments.map((each, index) => drawStay(each, 0, TRACK_COLORS.jobSite, index))}
      {chart.materialSiteProximityFragments.map((each, index) =>
        drawStay(each, each.miles, TRACK_COLORS.materialSite, index),
      )}

      {fragments.map((samples, index) => (
        <g key={index}>
          <Line {...{ xScale, yScale }} points={pointsOf(samples)} color={TRACK_COLORS.track} />
          <Line
            {...{ xScale, yScale }}
            points={pointsOf([fragments[index - 1]?.at(-1), samples[0]])}
            color="grey"
            width={1.5}
            isDashed
          />
        </g>
      ))}
    </g>
  );
});

/** Draws the truck's stops and drives with their minutes. A thin line marks each recorded job site time. A click selects it. */
export const StretchesLayer = observer(function StretchesLayer({
  chart,
  frame,
  onSelect,
}: SelectableLayerProps) {
  const { isInlineChart, jobSiteTimes } = chart.props;
  const unrecorded = jobSiteTimes ? chart.nonOverlappingJobSiteSegments : [];
  const y = frame.rowAt(0);

  return (
    <g>
      {chart.track.stretches.map((stretch, index) => (
        <Bar
          key={index}
          {...{ frame, y }}
          range={stretch}
          color={colorOf(stretch)}
          isStrong={!stretch.is_driving}
          label={describeStretch(stretch, chart)}
          text={isInlineChart ? '' : String(minutesOf(stretch))}
          onClick={unrecorded.includes(stretch) ? () => onSelect(stretch) : undefined}
        />
      ))}
      {jobSiteTimes?.map((jobSiteTime) => {
        const { clientId, startAt, endAt, user } = jobSiteTime;
        if (!startAt || !endAt) return null;

        const range = { startAt, endAt };
        const span = spanOf(frame, range);
        const label = joinPresent(['Job site time', user?.name], ' of ');

        return (
          <g key={clientId} {...asButton(label, () => onSelect(range, { jobSiteTime }))}>
            <title>{label}</title>
            <rect {...span} y={y + 11} height={2} fill={paletteColor(TRACK_COLORS.jobSite)} />
            {/* The line is too thin to be clicked. */}
            <rect {...span} y={y + 10} height={9} fillOpacity={0} />
          </g>
        );
      })}
    </g>
  );
});
