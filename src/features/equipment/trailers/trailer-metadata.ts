import { MetadataService } from '@data/caches/metadata-service';

/** The choices of the trailer forms. */
export class TrailerMetadata extends MetadataService {
  readonly modelName = 'trailer';

  get options(): Record<'kind' | 'composition' | 'frameKind' | 'tarpKind', string[]> {
    return {
      kind: this.textsOf('kinds'),
      composition: this.textsOf('compositions'),
      frameKind: this.textsOf('frame-kinds'),
      tarpKind: this.textsOf('tarp-kinds'),
    };
  }
}
