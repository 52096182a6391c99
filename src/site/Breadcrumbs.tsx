import { Fragment } from 'react'
import { Link } from 'react-router'

interface BreadcrumbsProps {
  /** Where the page stands, from the outside in. */
  trail: { title: string; path: string }[]
  /** The page itself. */
  title: string
}

export function Breadcrumbs({ trail, title }: BreadcrumbsProps) {
  return (
    <nav aria-label="Хлебные крошки" className="flex flex-wrap items-center gap-x-2 gap-y-1 text-muted">
      {trail.map((step) => (
        <Fragment key={step.title}>
          <Link to={step.path} className="site-link">
            {step.title}
          </Link>
          <span aria-hidden>/</span>
        </Fragment>
      ))}
      <span aria-current="page">{title}</span>
    </nav>
  )
}
