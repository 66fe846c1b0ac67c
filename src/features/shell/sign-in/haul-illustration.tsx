import { range } from '@lib/lists/range';

const HAUL = 'M160 500V410q0-30 30-30h180q30 0 30-30v-60q0-30 30-30h180q30 0 30-30v-70';
const RETURN = 'M640 160H310q-30 0-30 30v40q0 30-30 30h-60q-30 0-30 30v120';
const RIVER = 'M540-20c-40 140 30 200-20 330s-10 200-90 300-60 160-90 310';

const TRUCKS = [
  { x: 270, y: 380, angle: 0 },
  { x: 400, y: 320, angle: -90 },
  { x: 570, y: 260, angle: 0 },
  { x: 420, y: 160, angle: 180, isEmpty: true },
];

/** A map of trucks on their round between a plant and a job site. */
export function HaulIllustration({ className }: { className?: string }) {
  const streets = range(0, 22).map((step) => `M${step * 40} 0v880M0 ${step * 40 + 20}h840`);

  return (
    <svg
      aria-hidden
      viewBox="0 0 820 860"
      preserveAspectRatio="xMidYMid slice"
      fill="none"
      className={className}
    >
      <path d={streets.join('')} stroke="#fff" strokeOpacity={0.045} />
      <path d={RIVER} stroke="#16255a" strokeWidth={34} />
      <path
        d="M160 0v880M400 0v880M640 0v880M0 160h840M0 260h840M0 380h840M0 580h840"
        stroke="#1c2850"
        strokeWidth={5}
      />

      <path
        d={RETURN}
        stroke="#8fa5f5"
        strokeOpacity={0.7}
        strokeWidth={3}
        strokeDasharray="1 9"
        strokeLinecap="round"
      />
      <path d={HAUL} stroke="#4c6ae0" strokeOpacity={0.25} strokeWidth={18} strokeLinecap="round" />
      <path d={HAUL} stroke="#7590f5" strokeWidth={5} strokeLinecap="round" />

      {TRUCKS.map(({ x, y, angle, isEmpty }) => (
        <g key={x} transform={`translate(${x} ${y}) rotate(${angle})`} stroke="#0d1530" strokeWidth={2}>
          <rect x={-21} y={-9} width={30} height={18} rx={3} fill={isEmpty ? '#8fa5f5' : '#f6b73c'} />
          <rect x={9} y={-8} width={13} height={16} rx={4} fill="#fff" />
        </g>
      ))}

      <Place
        x={160}
        y={500}
        color="#f6b73c"
        name="Asphalt plant"
        detail="Loading truck 14"
        labelX={32}
        labelY={-30}
      />
      <Place
        x={640}
        y={160}
        color="#4ade9b"
        name="Job site"
        detail="860 of 1,200 tons"
        labelX={-80}
        labelY={-96}
      />
    </svg>
  );
}

interface PlaceProps {
  x: number;
  y: number;
  color: string;
  name: string;
  detail: string;
  labelX: number;
  labelY: number;
}

function Place({ x, y, color, name, detail, labelX, labelY }: PlaceProps) {
  return (
    <g transform={`translate(${x} ${y})`}>
      <circle r={24} fill={color} fillOpacity={0.16} />
      <circle r={9} fill={color} stroke="#0d1530" strokeWidth={3} />

      <g transform={`translate(${labelX} ${labelY})`} fill="#fff">
        <rect width={160} height={60} rx={10} fill="#18234a" stroke="#fff" strokeOpacity={0.14} />
        <text x={16} y={26} fontSize={14} fontWeight={600}>
          {name}
        </text>
        <text x={16} y={45} fontSize={13} fillOpacity={0.7}>
          {detail}
        </text>
      </g>
    </g>
  );
}
