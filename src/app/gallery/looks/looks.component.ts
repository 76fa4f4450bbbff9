import { Component } from '@angular/core';
import {
  LucideDelete,
  LucideDownload,
  LucideList,
  LucidePencil,
  LucidePlus,
  LucidePrinter,
  LucideTrash,
  LucideUser,
  LucideX,
} from '@lucide/angular';

import { injectSay } from '../say';

/** What needs no component: class names on plain elements. */
@Component({
  selector: 'app-gallery-looks',
  imports: [
    LucideDelete,
    LucideDownload,
    LucideList,
    LucidePencil,
    LucidePlus,
    LucidePrinter,
    LucideTrash,
    LucideUser,
    LucideX,
  ],
  templateUrl: './looks.component.html',
  styleUrls: ['../gallery-section.css', './looks.component.css'],
})
export class GalleryLooksComponent {
  protected readonly say = injectSay();
  protected readonly colours = [
    '--primary',
    '--accent',
    '--ink',
    '--page',
    '--sunken',
    '--hover',
    '--field-border',
    '--border-color',
    '--ok-solid',
    '--warn-solid',
    '--bad-solid',
    '--info-solid',
    '--muted-solid',
  ];
}
