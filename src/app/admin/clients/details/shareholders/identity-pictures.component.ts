import { Component, input } from '@angular/core';

/** Pictures that the identity vendors were shown, or have of a person. */
@Component({
  selector: 'app-identity-pictures',
  host: { class: 'flex flex-wrap gap-3 empty:hidden' },
  template: `
    @for (picture of pictures(); track picture.name) {
      <figure>
        <img class="h-32 rounded-lg" [src]="picture.source" [alt]="picture.name" />
        <figcaption class="text-sm text-ink-soft">{{ picture.name }}</figcaption>
      </figure>
    }
  `,
})
export class IdentityPicturesComponent {
  readonly pictures = input.required<readonly { name: string; source: string }[]>();
}
