import { MetadataService } from '@data/caches/metadata-service';

export class PlateJurisdictions extends MetadataService {
  readonly modelName = 'tractor';
  protected override readonly query = { page: { limit: 1 } };

  get data(): readonly (readonly [code: string, label: string])[] {
    const pairs = this.meta['plate-jurisdictions'];

    return Array.isArray(pairs)
      ? pairs.filter(Array.isArray).map((pair) => [String(pair[0]), String(pair.at(-1))])
      : [];
  }

  get codes(): string[] {
    return this.data.map(([code]) => code);
  }
}
