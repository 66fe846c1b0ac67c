import { ModelLoader } from '@data/caches/model-loader';

export class ReactionClassificationsLoader extends ModelLoader<'reaction-classification'> {
  readonly modelName = 'reaction-classification';
}
